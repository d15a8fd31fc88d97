import { areaStack } from '@/pages/area-stack';

export const HistoryLayout = areaStack('sales', 'activities');
export const SalesLayout = areaStack('index', 'list', '[saleId]', { sheet: 'sale-record' });
