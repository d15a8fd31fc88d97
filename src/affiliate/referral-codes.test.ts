/*
 * Pins down how referral codes are cleaned, found in links, stored and sent with a new business.
 * Tables of input and expected output cover the pure functions. The storage test is one sequence
 * on the real capture functions, where each step builds on what the previous one left.
 */
import { keyValueStore } from '@/device/key-value-store';
import { captureFirstReferralCode, readPendingReferralCode } from './pending-referral';
import { normalizeReferralCode, parseReferralCodeFromUrl, referralPayloadForOrgCreate } from './referral-codes';

// An accented letter is dropped, not replaced by its plain form, and null gives an empty text.
test.each([
  [' kvrad-12_3 x!', 'KVRAD-12_3X'],
  ['é1', '1'],
  [1234, '1234'],
  [null, ''],
])('%p is written %p', (typed, code) => {
  expect(normalizeReferralCode(typed)).toBe(code);
});

// An empty `code=` is passed over in favour of `ref=`. In "/refer/" links the path beats the
// query, so "whatsapp" is not taken for a code. "halima%" can't be decoded and stays as it is
// until the cleaning removes the "%".
test.each([
  ['https://kelvaro.test/?code=&ref=kvrad123', 'KVRAD123'],
  ['https://kelvaro.test/r/kvrad123/', 'KVRAD123'],
  ['https://kelvaro.test/Referral/abc', 'ABC'],
  ['https://kelvaro.test/ref', null],
  ['kelvaro://refer/kvrad123', 'KVRAD123'],
  // As chats pass it on.
  ['https://kelvaro.test/refer/HALIMA1007%20?ref=whatsapp', 'HALIMA1007'],
  ['kelvaro://refer/HALIMA1007%20?ref=whatsapp', 'HALIMA1007'],
  ['https://kelvaro.test/refer/?ref=abc', 'ABC'],
  ['https://kelvaro.test/refer/halima%', 'HALIMA'],
  ['words to share ref=ab12 now', 'AB12'],
  ['refer/abc', null],
  // Receipts and the app's own pages.
  ['https://kelvaro.test/r/0b1c2d3e-4f50-6172-8394-a5b6c7d8e9f0', null],
  ['kelvaro://r/0b1c2d3e-4f50-6172-8394-a5b6c7d8e9f0', null],
  ['https://kelvaro.test/org/affiliate/share', null],
  ['kelvaro://org/affiliate/share', null],
  ['https://kelvaro.test/onboarding/affiliate/profile', null],
  ['https://kelvaro.test/org/affiliate?ref=abc', 'ABC'],
])('the link %p contains the referral code %p', (link, code) => {
  expect(parseReferralCodeFromUrl(link)).toBe(code);
});

test('the first code is kept after the sign-in and after a second link', async () => {
  // Both captures start before either has finished, and still the first must win.
  await Promise.all([
    captureFirstReferralCode({ incoming: 'first' }),
    captureFirstReferralCode({ incoming: 'second' }),
  ]);
  expect(await keyValueStore.get('referral.pendingCode')).toBe('FIRST');
  // A call with a user id moves the waiting code out of the general entry; "third" then finds
  // "FIRST" already kept for user 42.
  await captureFirstReferralCode({ userId: 42 });
  expect(await keyValueStore.get('referral.pendingCode')).toBeNull();
  expect(await captureFirstReferralCode({ userId: 42, incoming: 'third' })).toBe('FIRST');
  expect(await captureFirstReferralCode({ userId: 42, incoming: 'x', hasOrganization: true })).toBe('');
  await captureFirstReferralCode({ userId: 42, isJoiner: true });
  expect(await readPendingReferralCode(42)).toBe('');
});

// Without a code, a missing or unknown source such as "friend" becomes "organic". With a code, a
// missing source is left out.
test.each([
  [undefined, undefined, { referral_source: 'organic' }],
  ['abc', undefined, { referrer_code: 'ABC' }],
  ['abc', ' Advertisement ', { referrer_code: 'ABC', referral_source: 'advertisement' }],
  ['', 'friend', { referral_source: 'organic' }],
])('the referral code %p and the source %p are sent as %p', (code, source, fields) => {
  expect(referralPayloadForOrgCreate(code, source)).toEqual(fields);
});
