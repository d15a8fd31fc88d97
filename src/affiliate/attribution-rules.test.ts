import { attributionCodeError, canSubmitAttribution, pendingCodeForAttributionForm } from './attribution-rules';
import { levelLabel } from './labels';
import { absoluteReferralLink } from './sharing';

const TOO_SHORT = 'Referral code must be at least 8 characters long';
const UNKNOWN = "We couldn't verify this referral code.";

test.each([
  [{ source: null }, undefined, false],
  [{ source: 'organic', code: 'kvrad' }, undefined, true],
  [{ source: 'advertisement', code: ' ' }, undefined, true],
  [{ source: 'advertisement', code: 'kvrad12' }, TOO_SHORT, false],
  [{ source: 'referral_code' }, 'Referral code is required', false],
  [{ source: 'referral_code', code: 'kvrad123', lookupLoading: true }, undefined, false],
  [{ source: 'referral_code', code: 'kvrad123' }, UNKNOWN, false],
  [{ source: 'referral_code', code: 'kvrad123', lookupValid: true }, undefined, true],
  [{ source: 'referral_code', code: 'kvrad123', lookupValid: true, ownCode: 'KVRAD123' }, undefined, false],
  [{ source: null, hasReferrer: true }, undefined, true],
  [{ source: 'referral_code', canAttachReferrer: false }, 'Referral code is required', true],
] as const)('the answer %j: error %p, accepted: %p', (given, error, isAccepted) => {
  const answer = { ...given, minLength: 8 };
  expect(attributionCodeError(answer)).toBe(error);
  expect(canSubmitAttribution(answer)).toBe(isAccepted);
});

test('a code from a link is offered only to those who can use it', () => {
  const pending = ' kvrad123 ';
  expect(pendingCodeForAttributionForm({ pending, ownCode: '' })).toBe('KVRAD123');
  expect(pendingCodeForAttributionForm({ pending, ownCode: 'kvrad123' })).toBe('');
  expect(pendingCodeForAttributionForm({ pending, isJoiner: true })).toBe('');
  expect(pendingCodeForAttributionForm({ pending, hasReferrer: true })).toBe('');
});

test.each([
  ['refer/ABC', 'https://kelvaro.test/refer/ABC'],
  ['/refer/ABC', 'https://kelvaro.test/refer/ABC'],
  ['https://other.test/ABC', 'https://other.test/ABC'],
  [undefined, ''],
])('the referral link %p is shared as %p', (link, url) => {
  expect(absoluteReferralLink(link, 'https://kelvaro.test/')).toBe(url);
});

test('the labels of the network levels', () => {
  expect([-1, 0, null, 1, 2, 7, undefined].map(levelLabel)).toEqual([
    'Direct',
    'Direct',
    'Direct',
    'Level 1',
    'Level 2',
    'Level 2',
    'Level 2',
  ]);
});
