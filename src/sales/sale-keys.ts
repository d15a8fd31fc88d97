import { randomUUID } from 'expo-crypto';
import { randomText } from '@/core/formats/text';
import { lookAgain } from '@/core/look-again';
import { STILL_SENDING } from '@/core/requests/once/book-once';
import { openTry } from '@/core/requests/once/open-try';
import { runningOf } from '@/core/requests/single-flight';
import type { SalePayload } from '@/records/sale-requests';

function randomId(): string {
  try {
    const id = randomUUID();
    if (id) return id;
  } catch {
    // A browser has it on safe pages only.
  }
  return `${Date.now()}_${randomText(10)}`;
}

/** The "Idempotency-Key" of a new sale. */
export const createSaleIdempotencyKey = () => `sale_${randomId()}`;

/**
 * What has to be the same for a sale to be the same one, tried again. How it is paid and handed over may change, and so
 * may the names of the goods.
 */
export function saleCreateFingerprint(storeId: number, sale: SalePayload): string {
  const { total_price, amount_paid, customer = null, payment_status } = sale;
  const items = sale.items.map(({ delivered_qty, reserved_qty, title, ...sold }) => sold);
  return JSON.stringify({ storeId, items, total_price, amount_paid, customer, payment_status });
}

/** The key of a sale that was tried before, else a new one, held until it is forgotten. */
export const rememberSaleIdempotencyKey = async (fingerprint: string): Promise<string> =>
  (await openTry({ what: fingerprint }).hold({ key: createSaleIdempotencyKey() })).key;

/** The sale was made or refused: the next one like it is another one. */
export const forgetSaleIdempotencyKey = (fingerprint: string): Promise<void> => openTry({ what: fingerprint }).drop();

/** A cart is sold but once, whoever of the phone's users does it. */
export const thingOfCart = (storeId: number, cartId?: string) => cartId && `${cartId} of ${storeId}`;

export interface SaleInHand {
  /** What the checkout shows: as long as it is the same object, a sale that is sent again is the same sale. */
  draft?: object | null;
  /** What is sold out of a cart. */
  cartId?: string;
}

/** How a sale is known until it is answered. The next one in the store may be the same, with something added to it. */
export function triedSale(storeId: number, sale: SalePayload, { draft, cartId }: SaleInHand) {
  const place = `in store ${storeId}`;
  // The next customer may buy the same, and another number of them.
  const goods = sale.items.flatMap(({ variant_id, quantity }) =>
    ['', `${quantity} of `].map((units) => `sale of ${units}variant ${variant_id} ${place}`),
  );
  const tried = { what: saleCreateFingerprint(storeId, sale), form: [`sale ${place}`, ...goods] };
  const thing = thingOfCart(storeId, cartId);
  return thing ? { ...tried, thing } : { ...tried, entered: draft ?? sale };
}

/** This very sale, if it was sent and nobody knows yet what came of it. */
export async function unansweredSale(tried: ReturnType<typeof triedSale>) {
  const sent = await openTry(tried).find();
  return sent?.isChanged ? undefined : sent;
}

const saleOfCart = (storeId: number, cartId: string) => openTry({ what: null, thing: thingOfCart(storeId, cartId) });

/** Whether a sale of this cart got no answer: it may be sold already, also if it holds something else by now. */
export const isCartUnanswered = async (storeId: number, cartId: string): Promise<boolean> =>
  (await saleOfCart(storeId, cartId).find()) !== undefined;

/** Fails while a sale of this cart is still on its way, whatever was put into it since. */
export async function checkCartArrived(storeId: number, cartId: string): Promise<void> {
  const sent = await saleOfCart(storeId, cartId).find();
  if (sent && runningOf(sent.key)) throw lookAgain(STILL_SENDING);
}

/** The user looks whether it was sold: the next sale of this cart may be another one, also if it is the same. */
export const lookUpCartSale = (storeId: number, cartId: string): Promise<void> => saleOfCart(storeId, cartId).lookUp();

/** The next sale of this cart is another one: the user said so. */
export async function forgetCartSale(storeId: number, cartId: string): Promise<void> {
  const open = saleOfCart(storeId, cartId);
  const earlier = await open.find();
  if (earlier) await open.tellApart(earlier.keys);
}
