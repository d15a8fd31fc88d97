import {
  getAssetBalance,
  maskAccountNumber,
  matchesWithdrawalFilter,
  signedAmount,
  statusLabel,
  transactionTitle,
  validateAccountNumber,
} from './wallet-values';

test('the title of a transaction is its description or its source', () => {
  expect(transactionTitle('bonus', '  ')).toBe('Bonus');
  expect(transactionTitle('refund', '')).toBe('Refund');
  expect(transactionTitle('constructor')).toBe('Constructor');
  expect(transactionTitle('referral', ' For Ada ')).toBe('For Ada');
  expect(statusLabel('COMPLETED')).toBe('Completed');
  expect(statusLabel(undefined)).toBe('');
});

test.each([
  ['debit', '250.50', -250.5],
  ['debit', '-250.50', -250.5],
  ['credit', '-30', 30],
  ['correction', '30', 30],
  ['debit', 'unknown', 0],
])('a %s of %s counts as %d', (type, amount, signed) => {
  expect(signedAmount(type, amount)).toBe(signed);
});

test.each([
  ['0123456789', '******6789'],
  ['12 34', '1234'],
  ['123456789012345', '********2345'],
  [undefined, ''],
])('the account number %s is masked as %s', (number, shown) => {
  expect(maskAccountNumber(number)).toBe(shown);
});

test.each([
  [' 0123456789 ', true],
  ['012345678', false],
  ['01234567890', false],
  ['01234-6789', false],
  ['1e12345678', false],
])('%s is a valid account number: %s', (typed, isOne) => {
  expect(validateAccountNumber(typed)).toBe(isOne);
});

test('each filter matches its statuses', () => {
  expect(matchesWithdrawalFilter('processing', 'pending')).toBe(true);
  expect(matchesWithdrawalFilter('failed', 'rejected')).toBe(true);
  expect(matchesWithdrawalFilter('paid', 'approved')).toBe(false);
  expect(getAssetBalance(undefined, 'cash')).toBe('0');
});
