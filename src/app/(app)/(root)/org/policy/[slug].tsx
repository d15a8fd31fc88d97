export { PolicyViewerRoute as default } from '@/support/policies/policy-page';
