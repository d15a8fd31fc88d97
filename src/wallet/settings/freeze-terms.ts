import { readTime } from '@/core/formats/calendar-day';
import { counted } from '@/core/formats/text';
import type { FreezeMonths, UserWallet } from '@/records/wallet';

/** In months. */
export const FREEZE_DURATION_OPTIONS: readonly FreezeMonths[] = [1, 3, 6, 12];

/** The day in Lagos, whose time the backend's freeze terms follow: "Mar 6, 2026". */
export function formatWalletDate(time?: string | null): string {
  if (!time) return '—';
  const date = readTime(time);
  // An unreadable time is shown unchanged, so 'unknown' stays "unknown" instead of breaking the
  // formatter.
  if (!date) return time;
  const format = new Intl.DateTimeFormat('en-GB', {
    timeZone: 'Africa/Lagos',
    month: 'short',
    day: 'numeric',
    year: 'numeric',
  });
  // Taken apart and joined by hand, because this locale puts the day before the month. The result
  // is the same whatever the language of the device.
  const parts = new Map(format.formatToParts(date).map(({ type, value }) => [type, value]));
  return `${parts.get('month')} ${parts.get('day')}, ${parts.get('year')}`;
}

/** True if the term has ended or there is none: unfreezing then takes effect at once. */
export const canUnfreezeFreely = (unlockAt?: string | null, now = Date.now()): boolean =>
  !unlockAt || now >= new Date(unlockAt).getTime();

/**
 * Null and 0 give an empty string, which callers use to leave the term out.
 */
export const freezeDurationLabel = (months?: number | null): string => (months ? counted(months, 'month') : '');

type Freeze = Pick<UserWallet, 'status' | 'freeze_unlock_at' | 'freeze_duration_months' | 'unfreeze_scheduled_at'>;

/** The text beside the freeze switch. */
export function describeFreeze(wallet: Freeze, now = Date.now()): string {
  const { status, freeze_unlock_at, freeze_duration_months, unfreeze_scheduled_at } = wallet;
  if (status !== 'frozen') return 'Lock earnings so they can accumulate for a tangible goal';
  // Must come before the tests of the term: a wallet waiting for its unfreeze is still 'frozen'
  // and may still have an unlock time.
  if (unfreeze_scheduled_at) return `Unfreeze processing — active on ${formatWalletDate(unfreeze_scheduled_at)}`;
  if (!freeze_unlock_at) return 'Wallet is frozen — withdrawals disabled';
  const term = freezeDurationLabel(freeze_duration_months);
  if (canUnfreezeFreely(freeze_unlock_at, now)) {
    return term ? `Term ended · you can unfreeze now (${term})` : 'Term ended · you can unfreeze now';
  }
  // Without a term the middle part is empty: "Frozen · free unfreeze after Mar 6, 2026". An
  // unreadable unlock time also ends up here, since comparing with NaN is false.
  return `Frozen${term && ` for ${term}`} · free unfreeze after ${formatWalletDate(freeze_unlock_at)}`;
}
