import { LEFT_REMOTE } from '@/records/attendance';

/** Shows the backend's status unchanged, except "left_remote". */
export const shiftStatus = (status: string) => (status === LEFT_REMOTE ? 'left elsewhere' : status);
