import { LEFT_REMOTE } from '@/records/attendance';

/** The backend's own words, but for the one that is a code. */
export const shiftStatus = (status: string) => (status === LEFT_REMOTE ? 'left elsewhere' : status);
