export { OrgLayout as default } from '@/shell/org-layout';
