export { EmployeeJobsScreen as default } from '@/workforce/hiring/employee-jobs-screen';
