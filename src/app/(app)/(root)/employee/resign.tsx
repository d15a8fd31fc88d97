export { EmployeeResignRedirect as default } from '@/workforce/employee-area/employee-area';
