export { EmployeeGroupLayout as default } from '@/workforce/employee-area/employee-area';
