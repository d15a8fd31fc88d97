import type { NumberFormat } from '@/records/app-settings';

let current: NumberFormat = 'full';

/** How figures are written everywhere, as the user has chosen. */
export const getRuntimeNumberFormat = () => current;

export function setRuntimeNumberFormat(format: NumberFormat) {
  current = format;
}
