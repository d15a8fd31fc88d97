import { areaStack } from '@/pages/area-stack';

export const Layout = areaStack('index', '[customerId]');
