import { AreaStack } from '@/pages/area-stack';

export const SalesLayout = () => <AreaStack sheets={['sale-record']} />;
