export { MemberLayout as default } from '@/workforce/member/member-layout';
