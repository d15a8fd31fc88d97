/** @jest-environment node */
import { createBackend } from '../backend';
import { dayMs } from '../core/days';
import { multipart, signedIn } from '../testing';

test('a commission is paid into the wallet after a month, and all sums follow', async () => {
  let now = Date.parse('2026-12-21T09:00:00Z');
  const backend = createBackend({ clock: () => now, sales: 20, variants: 20, suppliers: 1 });
  const halima = signedIn(backend, 'affiliate');
  const read = async (path: string) => (await halima.call('GET', path)).body;
  const { total, pending, withdrawable } = (await read('/affiliate/')).earnings;
  expect(pending).toBeGreaterThan(0);

  now += 11 * dayMs;
  expect((await read('/affiliate/')).earnings).toMatchObject({
    total: total + pending,
    pending: 0,
    withdrawable: withdrawable + pending,
  });
  expect((await read('/affiliate/earnings/')).wallet.total).toBe(total + pending);
  const [latest] = (await read('/affiliate/commissions/')).results;
  expect(await read(`/wallet/transactions/${latest.wallet_transaction_id}/`)).toMatchObject({
    amount: latest.amount.toFixed(2),
    status: 'completed',
    reference: latest.wallet_reference,
  });
  expect(backend.findMistakes()).toEqual([]);

  backend.data.commissions.update(latest.id, { amount: latest.amount + 1 });
  expect(backend.findMistakes()).toHaveLength(3);
});

test.each([
  ['the code that came with it', 'newcomer', 'halima1007', 'HALIMA1007'],
  ['nobody, where that is the founder’s own', 'newcomer', 'ZAINAB1005', undefined],
  ['whoever brought the founder', 'affiliate', '', 'RUTH1016'],
])('a new business counts for %s', async (_, founder, referrer_code, expected) => {
  const backend = createBackend();
  const place = { country: 'NG', state: 'LA', city: 'yaba', currency: 'NGN' };
  const fields = multipart({ name: 'Zee Stores', slug: 'zee-stores', ...place, referrer_code });
  const { status, body } = await signedIn(backend, founder).call('POST', '/organizations/', fields);
  expect(status).toBe(201);
  const { organizations, referralProfiles } = backend.data;
  expect(referralProfiles.get(organizations.get(body.id)?.referrer)?.code).toBe(expected);
});
