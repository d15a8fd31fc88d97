import { evaluateWithdrawalRequest, mergeWithdrawalPreview, type WithdrawalEvaluationInput } from './withdrawal-rules';

const terms = { fee: '10.00', receive_amount: '1490.00', min_amount: '1000.00' };
const fine: WithdrawalEvaluationInput = {
  frozen: false,
  walletStatus: 'active',
  amount: 1500,
  available: 5000,
  bank: { is_verified: true },
  preview: terms,
};
const withTerms = (changes: object) => ({ preview: { ...terms, ...changes } });
const noBank = { bank: undefined };
const unverified = { bank: { is_verified: false } };
const anyBank = withTerms({ requires_verified_bank: false });
const closed = { window_open: false, weekly_allowed: false };

test.each<[string, Partial<WithdrawalEvaluationInput>, string[]]>([
  ['an amount within the terms', {}, []],
  ['a frozen wallet', { walletStatus: 'frozen' }, ['Wallet is frozen. Withdrawals are disabled.']],
  ['a wallet of no status', { frozen: true, walletStatus: '' }, ['Wallet is unavailable. Withdrawals are disabled.']],
  ['no account', noBank, ['Add a verified bank account before withdrawing.']],
  ['no account, where any would do', { ...noBank, ...anyBank }, ['Add a bank account before withdrawing.']],
  ['an unverified account', unverified, ['Payouts require a Paystack-verified bank account.']],
  ['an unverified account, where any will do', { ...unverified, ...anyBank }, []],
  ['no amount', { amount: 0 }, ['Enter an amount.']],
  ['what is no number', { amount: Number.NaN }, ['Enter an amount.']],
  ['one cent below the least', { amount: 999.99 }, ['Minimum withdrawal is 1000.']],
  ['the least', { amount: 1000 }, []],
  ['the whole balance', { amount: 5000 }, []],
  ['one cent more', { amount: 5000.01 }, ['Amount exceeds the available balance.']],
  ['more than a named limit', withTerms({ max_amount: 1200 }), ['Amount exceeds the available balance.']],
  ['more than the balance within a named limit', { amount: 6000, ...withTerms({ max_amount: '7000' }) }, []],
  ['an unknown balance', { available: Number.NaN }, []],
  ['a text in place of a flag', withTerms({ window_open: 'false' }), []],
  [
    'several reasons',
    { amount: 0, ...withTerms({ ...closed, window_message: 'Open on Fridays.' }), previewError: 'No line.' },
    ['Enter an amount.', 'Open on Fridays.', 'A withdrawal is already in progress for this week.', 'No line.'],
  ],
])('a payout with %s', (_, changes, reasons) => {
  const verdict = evaluateWithdrawalRequest({ ...fine, ...changes });
  expect(verdict.reasons).toEqual(reasons);
  expect(verdict.canSubmit).toBe(reasons.length === 0);
});

test('nothing can be submitted without a fee for this amount', () => {
  const defaults = { min_amount: '1000.00', window_message: 'Paid out on Fridays.', window_open: false };
  expect(mergeWithdrawalPreview()).toBeUndefined();
  for (const preview of [undefined, mergeWithdrawalPreview(undefined, { min_amount: 1 }), { ...terms, fee: '' }]) {
    const { canSubmit, reasons } = evaluateWithdrawalRequest({ ...fine, preview });
    expect({ canSubmit, reasons }).toEqual({ canSubmit: false, reasons: [] });
  }
  const free = { fee: '0.00', receive_amount: '1500.00', window_open: true };
  const merged = mergeWithdrawalPreview({ ...free, window_message: '', min_amount: null }, defaults);
  expect(merged).toMatchObject({ ...free, window_message: '', min_amount: '1000.00' });
  expect(evaluateWithdrawalRequest({ ...fine, preview: merged }).canSubmit).toBe(true);
});

test('the hint names the balance, the minimum and a closed window', () => {
  const preview = { ...terms, window_open: false, window_message: 'Open on Fridays.' };
  expect(evaluateWithdrawalRequest({ ...fine, available: 250.5, preview }).helperText).toBe(
    'Available 250.5 · Min 1000 · Open on Fridays.',
  );
  expect(evaluateWithdrawalRequest({ ...fine, available: Number.NaN, preview: undefined }).helperText).toBe('');
});
