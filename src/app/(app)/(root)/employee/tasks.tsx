export { EmployeeTasksRedirect as default } from '@/workforce/employee-area/employee-area';
