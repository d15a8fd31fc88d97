export { EmployeeAttendanceScreen as default } from '@/workforce/attendance/employee-attendance-screen';
