export { JoinByCodeScreen as default } from '@/workforce/hiring/join-by-code-screen';
