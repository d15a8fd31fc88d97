export { MemberDetailsPage as default } from '@/workforce/member/member-page';
