/*
 * Checks the freeze texts against a fixed time, so the results do not depend on the clock.
 */
import { describeFreeze, formatWalletDate } from './freeze-terms';

const NOW = Date.parse('2026-03-01T12:00:00Z');
/**
 * 00:30 on March 6 in Lagos, one hour ahead of UTC.
 */
const LATE = '2026-03-05T23:30:00Z';
const TERM = { status: 'frozen', freeze_duration_months: 3 } as const;

// Covers the edges as well: an unlock time equal to now counts as ended, and an unreadable one
// counts as still running and is shown as it is.
test.each([
  [{ status: 'active', freeze_unlock_at: LATE } as const, 'Lock earnings so they can accumulate for a tangible goal'],
  [{ status: 'frozen' } as const, 'Wallet is frozen — withdrawals disabled'],
  // The day is already over in Lagos.
  [{ ...TERM, freeze_unlock_at: LATE }, 'Frozen for 3 months · free unfreeze after Mar 6, 2026'],
  [{ ...TERM, freeze_unlock_at: '2026-03-01T12:00:00Z' }, 'Term ended · you can unfreeze now (3 months)'],
  [{ ...TERM, freeze_unlock_at: 'unknown' }, 'Frozen for 3 months · free unfreeze after unknown'],
  [
    { ...TERM, freeze_unlock_at: LATE, unfreeze_scheduled_at: '2026-03-08T10:00:00Z' },
    'Unfreeze processing — active on Mar 8, 2026',
  ],
])('savings of %j: %s', (wallet, text) => {
  expect(describeFreeze(wallet, NOW)).toBe(text);
});

test('a missing date reads as a dash', () => expect(formatWalletDate(null)).toBe('—'));
