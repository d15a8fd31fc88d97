export { AreaStack as AffiliateLayout } from '@/pages/area-stack';
