import { createHash } from 'node:crypto';
import { z } from 'zod';
import type { SelfFreezeReply } from '@/records/wallet';
import { json } from '../core/body';
import { dayMs } from '../core/days';
import { refusal } from '../core/refusal';
import { type Call, post } from '../core/route';
import { unfreeze, updateWallet } from './books';
import type { WalletRow } from './rows';

export const newWallet = (user: number): Omit<WalletRow, 'id'> => ({
  user,
  status: 'active',
  freeze_unlock_at: null,
  freeze_duration_months: null,
  unfreeze_scheduled_at: null,
  biometric_enabled: false,
  pin_hash: null,
  weekly_allowance: 1,
});

/** The caller's wallet, updated to the current time. */
export function walletOf({ data, user, now }: Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>): WalletRow {
  const wallet = data.wallets.find((row) => row.user === user.id) ?? data.wallets.insert(newWallet(user.id));
  updateWallet(data, wallet, now);
  return wallet;
}

export const pinRule = z.string().regex(/^\d{4}$/, 'must have 4 digits');

const hashOf = (wallet: WalletRow, pin: string) => createHash('sha256').update(`${wallet.id}:${pin}`).digest('hex');

/** Refuses a wrong PIN, if the wallet has one. */
export function checkPin(wallet: WalletRow, pin: string | undefined): void {
  if (!wallet.pin_hash) return;
  if (!pin) throw refusal(400, 'Enter your transaction PIN.');
  if (hashOf(wallet, pin) !== wallet.pin_hash) throw refusal(400, 'This is not your transaction PIN.');
}

const own = { access: 'user' } as const;
const transaction_pin = pinRule.optional();

export const protectionRoutes = [
  post('/wallet/pin/', { ...own, body: json({ pin: pinRule, current_pin: pinRule.optional() }) }, (call) => {
    const wallet = walletOf(call);
    checkPin(wallet, call.body.current_pin);
    call.data.wallets.update(wallet.id, { pin_hash: hashOf(wallet, call.body.pin) });
  }),

  post('/wallet/pin/clear/', { ...own, body: json({ current_pin: pinRule }) }, (call) => {
    const wallet = walletOf(call);
    checkPin(wallet, call.body.current_pin);
    // Biometrics need a PIN.
    call.data.wallets.update(wallet.id, { pin_hash: null, biometric_enabled: false });
  }),

  post('/wallet/biometric/', { ...own, body: json({ enabled: z.boolean(), transaction_pin }) }, (call) => {
    const wallet = walletOf(call);
    if (call.body.enabled && !wallet.pin_hash) throw refusal(400, 'Set a transaction PIN first.');
    checkPin(wallet, call.body.transaction_pin);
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
      const isFrozen = wallet.status === 'frozen';
      if (body.frozen === isFrozen)
        throw refusal(400, isFrozen ? 'Your wallet is frozen already.' : 'Your wallet is not frozen.');
      if (body.frozen && !body.duration_months) throw refusal(400, 'Choose for how long your wallet is frozen.');
      if (wallet.unfreeze_scheduled_at) throw refusal(400, 'Your wallet is being unfrozen already.');
      checkPin(wallet, body.transaction_pin);

      if (body.duration_months) {
        const end = new Date(now);
        end.setUTCMonth(end.getUTCMonth() + body.duration_months);
        data.wallets.update(wallet.id, {
          status: 'frozen',
          freeze_duration_months: body.duration_months,
          freeze_unlock_at: end.toISOString(),
        });
        return {};
      }
      if (!wallet.freeze_unlock_at || wallet.freeze_unlock_at <= now) {
        unfreeze(data, wallet);
        return {};
      }
      const unfreeze_scheduled_at = new Date(Date.parse(now) + 7 * dayMs).toISOString();
      data.wallets.update(wallet.id, { unfreeze_scheduled_at });
      return { unfreeze_scheduled_at };
    },
  ),
];
