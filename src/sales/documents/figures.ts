import { readTime } from '@/core/formats/calendar-day';
import { roundMoney } from '@/core/formats/money';

/** Money on documents: "1200.50", without a currency. */
export function money(value: unknown): string {
  const amount = Number(value ?? 0);
  return Number.isFinite(amount) ? roundMoney(amount).toFixed(2) : '0.00';
}

const DATE = { year: 'numeric', month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const;

/** Date and time of issue in the device's language, or empty. */
export const formatIssueDate = (time: string | null | undefined) =>
  readTime(time)?.toLocaleString(undefined, DATE) ?? '';
