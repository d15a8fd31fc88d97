import { areaStack } from '@/pages/area-stack';

export const AffiliateLayout = areaStack('index', 'ai');
