import { createHash } from 'node:crypto';
import { z } from 'zod';
import type { SelfFreezeReply } from '@/records/wallet';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { refusal } from '../core/refusal';
import { type Call, post } from '../core/route';
import { notifyUser } from '../notifications/notify';
import { settle, unfreeze } from './books';
import type { WalletRow } from './rows';

export const newWallet = (user: number): Omit<WalletRow, 'id'> => ({
  user,
  status: 'active',
  freeze_unlock_at: null,
  freeze_duration_months: null,
  unfreeze_scheduled_at: null,
  biometric_enabled: false,
  pin_hash: null,
  wrong_pins: 0,
  window_open: true,
  window_message: '',
  weekly_allowance: 1,
});

/** The caller's wallet, updated to the current time. */
export function walletOf({ data, user, now }: Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>): WalletRow {
  const wallet = data.wallets.find((row) => row.user === user.id) ?? data.wallets.insert(newWallet(user.id));
  settle(data, wallet, now);
  return wallet;
}

export const pinRule = z.string().regex(/^\d{4}$/, 'must have 4 digits');

export const hashOf = (wallet: WalletRow, pin: string) =>
  createHash('sha256').update(`${wallet.id}:${pin}`).digest('hex');

const mostWrongPins = 5;

/** Refuses a wrong PIN, if the wallet has one. */
export function checkPin(data: Data, wallet: WalletRow, pin: string | undefined): void {
  if (!wallet.pin_hash) {
    if (pin) throw refusal(400, 'Your wallet has no transaction PIN any more.');
    return;
  }
  if (!pin) throw refusal(400, 'Enter your transaction PIN.');
  if (wallet.wrong_pins >= mostWrongPins) {
    throw refusal(400, 'The PIN was wrong too often. It can be used again in an hour.');
  }
  const isRight = hashOf(wallet, pin) === wallet.pin_hash;
  data.wallets.update(wallet.id, { wrong_pins: isRight ? 0 : wallet.wrong_pins + 1 });
  if (!isRight) throw refusal(400, 'This is not your transaction PIN.');
}

const own = { access: 'user' } as const;
const transaction_pin = pinRule.optional();

export const protectionRoutes = [
  post('/wallet/pin/', { ...own, body: json({ pin: pinRule, current_pin: pinRule.optional() }) }, (call) => {
    const wallet = walletOf(call);
    checkPin(call.data, wallet, call.body.current_pin);
    call.data.wallets.update(wallet.id, { pin_hash: hashOf(wallet, call.body.pin), wrong_pins: 0 });
  }),

  post('/wallet/pin/clear/', { ...own, body: json({ current_pin: pinRule }) }, (call) => {
    const wallet = walletOf(call);
    checkPin(call.data, wallet, call.body.current_pin);
    // Biometrics need a PIN.
    call.data.wallets.update(wallet.id, { pin_hash: null, biometric_enabled: false });
  }),

  post('/wallet/biometric/', { ...own, body: json({ enabled: z.boolean(), transaction_pin }) }, (call) => {
    const wallet = walletOf(call);
    if (call.body.enabled && !wallet.pin_hash) throw refusal(400, 'Set a transaction PIN first.');
    checkPin(call.data, wallet, call.body.transaction_pin);
    call.data.wallets.update(wallet.id, { biometric_enabled: call.body.enabled });
  }),

  post(
    '/wallet/self-freeze/',
    {
      ...own,
      body: json({
        frozen: z.boolean(),
        duration_months: z.union([z.literal(1), z.literal(3), z.literal(6), z.literal(12)]).optional(),
        transaction_pin,
      }),
    },
    (call): SelfFreezeReply => {
      const { data, now, body } = call;
      const wallet = walletOf(call);
      if (wallet.status === 'suspended' || wallet.status === 'closed') {
        throw refusal(400, `Your wallet is ${wallet.status}. Please ask our support.`);
      }
      const isFrozen = wallet.status === 'frozen';
      if (body.frozen === isFrozen)
        throw refusal(400, isFrozen ? 'Your wallet is frozen already.' : 'Your wallet is not frozen.');
      if (body.frozen && !body.duration_months) throw refusal(400, 'Choose for how long your wallet is frozen.');
      if (!body.frozen && body.duration_months) throw refusal(400, 'Only a freeze has a duration.');
      if (wallet.unfreeze_scheduled_at) throw refusal(400, 'Your wallet is being unfrozen already.');
      checkPin(data, wallet, body.transaction_pin);

      if (body.duration_months) {
        const end = new Date(now);
        end.setUTCMonth(end.getUTCMonth() + body.duration_months);
        data.wallets.update(wallet.id, {
          status: 'frozen',
          freeze_duration_months: body.duration_months,
          freeze_unlock_at: end.toISOString(),
        });
        notifyUser(call, wallet.user, {
          type: 'wallet.frozen',
          title: 'Wallet frozen',
          body: `Your wallet saves for you for ${body.duration_months === 1 ? 'a month' : `${body.duration_months} months`}.`,
          payload: { route: '/org/wallet/settings' },
        });
        return {};
      }
      if (!wallet.freeze_unlock_at || wallet.freeze_unlock_at <= now) {
        unfreeze(call, wallet);
        return {};
      }
      const unfreeze_scheduled_at = new Date(Date.parse(now) + 7 * dayMs).toISOString();
      data.wallets.update(wallet.id, { unfreeze_scheduled_at });
      notifyUser(call, wallet.user, {
        type: 'wallet.unfreeze.scheduled',
        title: 'Unfreeze scheduled',
        body: 'Your wallet is free again in 7 days.',
        payload: { route: '/org/wallet/settings' },
      });
      return { unfreeze_scheduled_at };
    },
  ),
];
