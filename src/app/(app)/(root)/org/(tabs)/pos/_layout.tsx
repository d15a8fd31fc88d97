export { TillLayout as default } from '@/pos/till/till-layout';
