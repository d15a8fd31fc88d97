export { EmployeeHomeScreen as default } from '@/workforce/employee-area/employee-home-screen';
