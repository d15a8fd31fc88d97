export { StoreAttendanceRosterScreen as default } from '@/workforce/attendance/store-attendance-roster-screen';
