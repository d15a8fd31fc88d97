/*
 * Gives a status its display text; only `LEFT_REMOTE` is reworded.
 */
import { LEFT_REMOTE } from '@/records/attendance';

export const shiftStatus = (status: string) => (status === LEFT_REMOTE ? 'left elsewhere' : status);
