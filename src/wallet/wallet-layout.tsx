export { AreaStack as WalletLayout } from '@/pages/area-stack';
