import { areaStack } from '@/pages/area-stack';

export const ProductLayout = areaStack('import');
