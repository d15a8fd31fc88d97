export { HistoryLayout as default } from '@/sales/history/history-layout';
