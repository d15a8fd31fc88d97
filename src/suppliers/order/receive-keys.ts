import { randomText } from '@/core/formats/text';
import { ApiError, isRefusal, isUndone } from '@/core/requests/api-error';
import { openTry, type Tried } from '@/old/open-try';
import type { ReceiveReceipt } from '@/records/purchase-order';

// Goods of a line are received under a key of its own, which the device keeps until a receive that carried it has
// succeeded. So whatever is tried again after a lost answer is not booked twice.

type ReceiveIdempotencyKey = `po:${number}:item:${number}:${string}`;

export type Arrival = Pick<ReceiveReceipt, 'item_id' | 'quantity'> & {
  /** How many of the line were there before it. */
  received?: number;
  /** Tells what it is, once its page is gone. */
  about?: string;
  /** Of what goes out again. */
  key?: string;
};

/** What went out and may have been booked, though no answer came. */
export type OpenArrival = Arrival & { key: string; sentAt: number };

export const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

export const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

export const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

function tryOf(orderId: number, lineId: number, more?: Pick<Tried, 'about' | 'pressedAt'>) {
  const thing = `goods of ${openAttemptMapKey(orderId, lineId)}`;
  return openTry({ thing, what: thing, ...more });
}

/** The keys of those that came. They stay on the device until somebody has read that: the app may end before. */
const answered = new Set<string>();

export const hasAnswer = ({ key }: OpenArrival) => answered.has(key);

/** For a page, which asks nobody about them. */
export async function unansweredReceives(orderId: number, lineIds: number[]): Promise<OpenArrival[]> {
  const found = await Promise.all(lineIds.map((id) => tryOf(orderId, id, { pressedAt: 0 }).find()));
  return found.flatMap((held, at) => {
    if (!held || answered.has(held.key)) return [];
    const { key, before, firstAt, sentAt } = held;
    // Before the app was updated, all numbers that had been tried were noted, the likeliest last.
    const { sent = before, received } = before as { sent?: unknown; received?: number };
    const quantity = Number([sent].flat().at(-1));
    return [{ item_id: lineIds[at] as number, quantity, received, key, sentAt: firstAt ?? sentAt }];
  });
}

/** One key for the line, until it is retired. */
export async function getOrCreateReceiveIdempotencyKey(
  orderId: number,
  lineId: number,
  quantity: number,
  {
    received,
    about,
    key = buildReceiveIdempotencyKey(orderId, lineId, createReceiveClientNonce()),
  }: Partial<Arrival> = {},
): Promise<string> {
  return (await tryOf(orderId, lineId, { about }).hold({ key, before: { sent: quantity, received } })).key;
}

/** With a key, only that one is forgotten: another page may have begun the next receive by now. */
export const retireReceiveIdempotencyKey = (orderId: number, lineId: number, key?: string) =>
  tryOf(orderId, lineId).drop(key);

export const buildReceiveReceipts = (orderId: number, lines: Arrival[]): Promise<ReceiveReceipt[]> =>
  Promise.all(
    lines
      .filter(({ quantity }) => quantity > 0)
      .map(async (line) => ({
        item_id: line.item_id,
        quantity: line.quantity,
        idempotency_key: await getOrCreateReceiveIdempotencyKey(orderId, line.item_id, line.quantity, line),
      })),
  );

export async function retireReceiveReceipts(orderId: number, receipts: ReceiveReceipt[]) {
  for (const { item_id, idempotency_key } of receipts) {
    await retireReceiveIdempotencyKey(orderId, item_id, idempotency_key);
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

/** Has goods booked once, however often they are sent until an answer comes. What was refused stays noted until its user has read so. */
export async function receiveOnce(
  orderId: number,
  arrivals: Arrival[],
  send: (receipts: ReceiveReceipt[]) => Promise<unknown>,
): Promise<void> {
  // An answer may have come since to what was to go out again.
  if (arrivals.every(({ key = '' }) => answered.has(key))) return;
  const receipts = await buildReceiveReceipts(orderId, arrivals);
  try {
    await send(receipts);
  } catch (error) {
    const isRepeat = arrivals.some(({ key }) => key);
    if (isRefusal(error)) for (const { item_id } of receipts) await tryOf(orderId, item_id).lookUp();
    else if (!isRepeat && isUndone(error, false)) await retireReceiveReceipts(orderId, receipts);
    if (!isReceiveIdempotencyConflict(error)) throw error;
    throw new ApiError(receiveConflictMessage(error), { status: 409, cause: error });
  }
  for (const { item_id, idempotency_key } of receipts) {
    answered.add(idempotency_key);
    await tryOf(orderId, item_id).dropOnceRead(idempotency_key);
  }
}
