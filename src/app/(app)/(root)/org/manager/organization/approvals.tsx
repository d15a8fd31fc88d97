export { OrganizationApprovalsPage as default } from '@/organizations/approvals/approvals-page';
