export { Store as default } from '@/pos/till/till-page';
