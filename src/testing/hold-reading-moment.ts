export { holdReadingMoment } from '@/old/hold-reading-moment';
