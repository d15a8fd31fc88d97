export { MyTasksScreen as default } from '@/workforce/tasks/my-tasks-screen';
