import { readTime } from '@/core/formats/calendar-day';
import { roundMoney } from '@/core/formats/money';

/** Money as documents write it: two decimals and no sign, "0.00" for what is no number. */
export function money(value: unknown): string {
  const amount = Number(value ?? 0);
  return Number.isFinite(amount) ? roundMoney(amount).toFixed(2) : '0.00';
}

const DATE = { year: 'numeric', month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const;

/** When a document was issued, as people of the device's language write it; empty where nobody knows. */
export const formatIssueDate = (time: string | null | undefined) =>
  readTime(time)?.toLocaleString(undefined, DATE) ?? '';
