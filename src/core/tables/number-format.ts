import type { NumberFormat } from '@/records/app-settings';

let current: NumberFormat = 'full';

/** The number format that the user has chosen for the whole app. */
export const getRuntimeNumberFormat = () => current;

export function setRuntimeNumberFormat(format: NumberFormat) {
  current = format;
}
