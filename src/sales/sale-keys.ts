import { randomUUID } from 'expo-crypto';
import { openBooking } from '@/core/requests/open-booking';
import type { SalePayload } from '@/records/sale-requests';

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

/** What has to be the same for a sale to be the same one, tried again. How it is paid and handed over may change. */
export function saleCreateFingerprint(storeId: number, sale: SalePayload): string {
  const { total_price, amount_paid, customer = null, payment_status } = sale;
  const items = sale.items.map(({ delivered_qty, reserved_qty, ...sold }) => sold);
  return JSON.stringify({ storeId, items, total_price, amount_paid, customer, payment_status });
}

/** The key of a sale that was tried before, else a new one, held until it is forgotten. */
export const rememberSaleIdempotencyKey = async (fingerprint: string): Promise<string> =>
  (await openBooking({ what: fingerprint }).hold(createSaleIdempotencyKey())).key;

/** The sale was made or refused: the next one like it is another one. */
export const forgetSaleIdempotencyKey = (fingerprint: string): Promise<void> =>
  openBooking({ what: fingerprint }).drop();

/** A cart is sold but once, whoever of the phone's users does it. */
export const thingOfCart = (storeId: number, cartId?: string) => cartId && `${cartId} of ${storeId}`;

/** Whether this very sale was sent, and nobody knows yet what came of it. */
export async function isSaleUnanswered(fingerprint: string, thing?: string): Promise<boolean> {
  return (await openBooking({ what: fingerprint, thing }).find())?.isChanged === false;
}

const saleOfCart = (storeId: number, cartId: string) =>
  openBooking({ what: null, thing: thingOfCart(storeId, cartId) });

/** Whether a sale of this cart got no answer: it may be sold already, also if it holds something else by now. */
export const isCartUnanswered = async (storeId: number, cartId: string): Promise<boolean> =>
  (await saleOfCart(storeId, cartId).find()) !== undefined;

/** The next sale of this cart is another one: the user said so, or the cart is gone. */
export const forgetCartSale = (storeId: number, cartId: string): Promise<void> => saleOfCart(storeId, cartId).drop();
