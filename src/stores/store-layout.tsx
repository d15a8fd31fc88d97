import { areaStack } from '@/pages/area-stack';

export const StoreLayout = areaStack('index', 'form', 'attendance', '[id]');
