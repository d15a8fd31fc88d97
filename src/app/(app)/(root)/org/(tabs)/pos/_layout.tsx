export { TillLayout as default, unstable_settings } from '@/pos/till/till-layout';
