import { ApiError, isTurnedAway, UnsentError } from '@/core/requests/api-error';
import { randomText } from '@/core/requests/once/idempotency-key';
import type { ReceiveReceipt } from '@/records/purchase-order';

// Goods of a line are received under a key of its own, which is kept until a receive that carried it has succeeded. So
// whatever is tried again after a lost answer is not booked twice.

type ReceiveIdempotencyKey = `po:${number}:item:${number}:${string}`;

export interface HeldKey {
  orderId: number;
  lineId: number;
  key: ReceiveIdempotencyKey;
  /** What went out under it and may have been booked. */
  sent: number[];
}

/** As long as the app runs, whoever is signed in. */
const held = new Map<string, HeldKey>();

export const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

export const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

export const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

/** One key for the line, whatever quantity goes out with it. */
export function getOrCreateReceiveIdempotencyKey(orderId: number, lineId: number, quantity: number): string {
  const place = openAttemptMapKey(orderId, lineId);
  const { key, sent } = held.get(place) ?? {
    key: buildReceiveIdempotencyKey(orderId, lineId, createReceiveClientNonce()),
    sent: [],
  };
  held.set(place, { orderId, lineId, key, sent: [...sent, quantity] });
  return key;
}

/** With a key, only that one is forgotten: another page may have begun the next receive by now. */
export function retireReceiveIdempotencyKey(orderId: number, lineId: number, key?: string) {
  const place = openAttemptMapKey(orderId, lineId);
  if (key === undefined || held.get(place)?.key === key) held.delete(place);
}

export type Arrival = Pick<ReceiveReceipt, 'item_id' | 'quantity'>;

export const buildReceiveReceipts = (orderId: number, lines: Arrival[]): ReceiveReceipt[] =>
  lines
    .filter(({ quantity }) => quantity > 0)
    .map(({ item_id, quantity }) => ({
      item_id,
      quantity,
      idempotency_key: getOrCreateReceiveIdempotencyKey(orderId, item_id, quantity),
    }));

export function retireReceiveReceipts(orderId: number, receipts: ReceiveReceipt[]) {
  for (const { item_id, idempotency_key } of receipts) retireReceiveIdempotencyKey(orderId, item_id, idempotency_key);
}

/** What may have been booked of each line already, though no answer came. */
export const unansweredReceives = (orderId: number): ReadonlyMap<number, HeldKey> =>
  new Map([...held.values()].flatMap((one) => (one.orderId === orderId && one.sent.length ? [[one.lineId, one]] : [])));

/** For whoever was told that no answer came: should it come just then, they still send the same again, not anew. */
export function holdAgain(open: HeldKey) {
  const place = openAttemptMapKey(open.orderId, open.lineId);
  if (!held.has(place)) held.set(place, open);
}

/**
 * Nothing came of this try. The same quantity may have gone out before, and that one is still open; but whatever else did
 * is the better guess now, and stands last.
 */
function forgetTry(orderId: number, receipts: ReceiveReceipt[]) {
  for (const { item_id, quantity, idempotency_key } of receipts) {
    const attempt = held.get(openAttemptMapKey(orderId, item_id));
    if (attempt?.key !== idempotency_key) continue;
    const same = attempt.sent.filter((sent) => sent === quantity).slice(1);
    attempt.sent = [...same, ...attempt.sent.filter((sent) => sent !== quantity)];
  }
}

type Coded = { code?: unknown } | null;

/** A key that was used for another quantity. */
export function isReceiveIdempotencyConflict(error: unknown): boolean {
  const { status: errorStatus, data: errorData } = (error ?? {}) as Pick<ApiError, 'status'> & { data?: Coded };
  return errorStatus === 409 && (!errorData?.code || errorData.code === 'IDEMPOTENCY_CONFLICT');
}

export function receiveConflictMessage(error: unknown): string {
  if (isReceiveIdempotencyConflict(error)) {
    return 'This receive key was already used with a different quantity. Use a new receive, or retry the exact previous quantity.';
  }
  return error instanceof Error ? error.message : 'Receive failed.';
}

/** Has receipts booked once, however often they are sent until an answer comes. */
export async function sendReceipts(
  orderId: number,
  receipts: ReceiveReceipt[],
  send: (receipts: ReceiveReceipt[]) => Promise<unknown>,
): Promise<void> {
  try {
    await send(receipts);
  } catch (error) {
    if (isTurnedAway(error) || error instanceof UnsentError) forgetTry(orderId, receipts);
    if (!isReceiveIdempotencyConflict(error)) throw error;
    throw new ApiError(receiveConflictMessage(error), { status: 409, cause: error });
  }
  retireReceiveReceipts(orderId, receipts);
}
