import { areaStack } from '@/pages/area-stack';

export const StoreLayout = areaStack('form');
