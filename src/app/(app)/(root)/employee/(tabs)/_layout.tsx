export { EmployeeTabsLayout as default } from '@/workforce/employee-area/employee-area';
