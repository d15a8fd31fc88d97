/** @jest-environment node */
import type { BankAccount, Withdrawal, WithdrawalRequest } from '@/records/wallet';
import { createBackend } from '../backend';
import { dayMs } from '../core/days';
import { signedIn } from '../testing';

const start = Date.parse('2026-12-21T09:00:00Z');
let now = start;
const backend = createBackend({ clock: () => now, sales: 20, variants: 20, suppliers: 1 });
const { data } = backend;
const later = (days: number) => {
  now += days * dayMs;
};

let halima: ReturnType<typeof signedIn>;
beforeEach(() => {
  now = start;
  backend.reset();
  halima = signedIn(backend, 'affiliate');
});
afterEach(() => expect(backend.findMistakes()).toEqual([]));

const balance = async () => Number((await halima.call('GET', '/wallet/')).body.available_balance);
const accounts = async (): Promise<BankAccount[]> => (await halima.call('GET', '/wallet/bank-accounts/')).body;
const payouts = async (): Promise<Withdrawal[]> => (await halima.call('GET', '/wallet/withdrawals/')).body;
const wallet = () => data.wallets.find((row) => row.user === halima.user.id) as { id: number };

async function payOut(changes: Partial<WithdrawalRequest> = {}) {
  const verified = (await accounts()).find((account) => account.is_verified)?.id ?? 0;
  return halima.call('POST', '/wallet/withdrawals/', { amount: '2000.00', bank_account_id: verified, ...changes });
}

test('a payout takes its amount at once and is paid a day later, or gives it back', async () => {
  const before = await balance();
  expect((await payOut()).status).toBe(201);
  expect(await balance()).toBe(before - 2000);
  later(1);
  expect((await payouts())[0]).toMatchObject({ status: 'paid', fee: '30.00', receive_amount: '1970.00' });
  expect(await balance()).toBe(before - 2000);

  later(7);
  await payOut();
  data.withdrawals.update((await payouts())[0]?.id ?? 0, { ends: 'rejected' });
  later(1);
  expect(await balance()).toBe(before - 2000);
  const { body: inbox } = await halima.call('GET', '/notifications/');
  expect(inbox.results[0]).toMatchObject({
    title: 'Withdrawal rejected',
    payload: { route: '/org/wallet/withdrawals' },
  });
});

test('a refused payout gives a reason and leaves the balance as it is', async () => {
  const before = await balance();
  const unverified = (await accounts()).find((account) => !account.is_verified)?.id;
  const refused = async (changes: Partial<WithdrawalRequest>, steered: object = {}) => {
    const kept = { ...data.wallets.get(wallet().id) };
    data.wallets.update(wallet().id, steered);
    const { status, body } = await payOut(changes);
    data.wallets.update(wallet().id, kept);
    expect(status).toBe(400);
    return body.detail;
  };
  expect(await refused({ bank_account_id: unverified })).toMatch('not verified');
  expect(await refused({ amount: '999.99' })).toMatch('least');
  expect(await refused({ amount: (before + 0.01).toFixed(2) })).toMatch('not that much');
  expect(await refused({}, { status: 'frozen' })).toMatch('frozen');
  expect(await refused({}, { window_open: false, window_message: 'Open on Fridays.' })).toBe('Open on Fridays.');
  expect(await balance()).toBe(before);

  await payOut();
  expect(await refused({})).toMatch('possible on 28 December');
});

test('a PIN guards payouts, and cannot be guessed', async () => {
  await halima.call('POST', '/wallet/pin/', { pin: '4711' });
  expect(JSON.stringify(data.wallets.all())).not.toContain('4711');
  expect((await payOut()).body.detail).toBe('Enter your transaction PIN.');
  expect((await halima.call('POST', '/wallet/pin/', { pin: '1234' })).status).toBe(400);
  for (let guess = 0; guess < 5; guess += 1) await payOut({ transaction_pin: '0000' });
  expect((await payOut({ transaction_pin: '4711' })).body.detail).toMatch('too often');
  later(1);
  expect((await payOut({ transaction_pin: '4711' })).status).toBe(201);
});

test('a frozen wallet opens after its term, or a week after an early request', async () => {
  const freeze = (body: object) => halima.call('POST', '/wallet/self-freeze/', body);
  const status = async () => (await halima.call('GET', '/wallet/')).body.status;
  await freeze({ frozen: true, duration_months: 1 });
  later(3);
  expect((await freeze({ frozen: false })).body.unfreeze_scheduled_at).toBe(new Date(now + 7 * dayMs).toISOString());
  later(6);
  expect(await status()).toBe('frozen');
  later(1);
  expect(await status()).toBe('active');

  await freeze({ frozen: true, duration_months: 1 });
  later(31);
  halima = signedIn(backend, 'affiliate');
  expect((await freeze({ frozen: false })).body).toEqual({});
  expect(await status()).toBe('active');
});

test('an account is payable once the provider has verified the stored one', async () => {
  const add = async (account_number: string) => {
    const asked = { account_number, bank_code: '057' };
    const { account_name } = (await halima.call('POST', '/payments/banks/resolve', asked)).body;
    const draft = { ...asked, account_name, bank_name: 'Zenith Bank', is_default: true };
    const { id } = (await halima.call('POST', '/wallet/bank-accounts/', draft)).body;
    await halima.call('POST', '/payments/banks/resolve', { ...asked, bank_account_id: id, bank_name: 'Zenith Bank' });
    return (await accounts()).find((account) => account.id === id);
  };
  expect(await add('3344556677')).toMatchObject({ is_verified: true, account_name: 'SANI HALIMA', is_default: true });
  expect(await add('3344556999')).toMatchObject({ is_verified: false });
  expect((await accounts()).filter((account) => account.is_default)).toHaveLength(1);

  const other = signedIn(backend, 'owner');
  const foreign = (await accounts())[0]?.id;
  expect((await other.call('DELETE', `/wallet/bank-accounts/${foreign}/`)).status).toBe(404);
});
