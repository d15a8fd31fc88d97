import { randomUUID } from 'expo-crypto';
import { changeStorage, readStorage } from '@/core/storage/storage';
import type { SalePayload } from '@/records/sale-requests';

/** On the device: a cart that is sold again after a restart must be known by its key. */
const STORAGE_KEY = 'app.sales.open-keys.v1';
/** Sales that nobody tries again leave theirs behind. */
const MOST_KEPT = 50;

/** A key, and when its sale was first sent. */
type SaleKey = { key: string; since: number };
type SaleKeys = Record<string, SaleKey>;

/** Where a full device takes no more, selling goes on. */
const inMemory = new Map<string, SaleKey>();

function randomId(): string {
  try {
    // A browser has it on safe pages only.
    const id = randomUUID();
    if (id) return id;
  } catch {}
  return `${Date.now()}_${Math.random().toString(36).slice(2, 12)}`;
}

/** The "Idempotency-Key" of a new sale. */
export const createSaleIdempotencyKey = () => `sale_${randomId()}`;

/**
 * What has to be the same for a sale to be the same one, tried again. How it is paid and handed over may change. A cart
 * is sold but once.
 */
export function saleCreateFingerprint(storeId: number, sale: SalePayload, cartId?: string): string {
  const { total_price, amount_paid, customer = null, payment_status } = sale;
  const items = sale.items.map(({ delivered_qty, reserved_qty, ...sold }) => sold);
  return JSON.stringify({ storeId, items, total_price, amount_paid, customer, payment_status, cartId });
}

/** The key of a sale that was tried before, else a new one, held until it is forgotten. */
export async function rememberSaleIdempotencyKey(fingerprint: string): Promise<SaleKey & { isRepeat: boolean }> {
  const fresh: SaleKey = { key: createSaleIdempotencyKey(), since: Date.now() };
  let held = fresh;
  try {
    await changeStorage<SaleKeys>(STORAGE_KEY, (keys) => {
      const { [fingerprint]: known = held, ...others } = keys ?? {};
      held = known;
      return Object.fromEntries([...Object.entries(others), [fingerprint, known]].slice(-MOST_KEPT));
    });
  } catch (error) {
    console.warn('The key of a sale could not be stored:', error);
    held = inMemory.get(fingerprint) ?? held;
    inMemory.set(fingerprint, held);
  }
  return { ...held, isRepeat: held !== fresh };
}

/** Whether a sale was sent, and nobody knows yet what came of it. */
export async function isSaleUnanswered(fingerprint: string): Promise<boolean> {
  const keys = await readStorage<SaleKeys>(STORAGE_KEY).catch(() => null);
  return inMemory.has(fingerprint) || keys?.[fingerprint] !== undefined;
}

/** The sale was made or refused: the next one like it is another one. */
export async function forgetSaleIdempotencyKey(fingerprint: string): Promise<void> {
  inMemory.delete(fingerprint);
  try {
    await changeStorage<SaleKeys>(STORAGE_KEY, (keys) => {
      const { [fingerprint]: _, ...others } = keys ?? {};
      return others;
    });
  } catch (error) {
    console.warn('The key of a sale could not be forgotten:', error);
  }
}
