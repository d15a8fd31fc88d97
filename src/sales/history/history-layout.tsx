import { areaStack } from '@/pages/area-stack';

export const HistoryLayout = areaStack('sales');
export const SalesLayout = areaStack('index', 'list', '[saleId]', { sheet: 'sale-record' });
