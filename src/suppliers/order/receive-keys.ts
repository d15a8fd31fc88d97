import { ApiError, isUndone } from '@/core/requests/api-error';
import { randomText } from '@/core/requests/once/idempotency-key';
import { openTry } from '@/core/requests/once/open-try';
import type { ReceiveReceipt } from '@/records/purchase-order';

// Goods of a line are received under a key of its own, which the device keeps until a receive that carried it has
// succeeded. So whatever is tried again after a lost answer is not booked twice.

const DAY_MS = 24 * 60 * 60_000;

type ReceiveIdempotencyKey = `po:${number}:item:${number}:${string}`;

export type Arrival = Pick<ReceiveReceipt, 'item_id' | 'quantity'> & {
  /** How many of the line were there before it. */
  received?: number;
};

/** What went out of a line under its key and may have been booked, though no answer came: the likeliest last. */
type Sent = { sent: number[]; received?: number };
export type OpenReceive = Sent & { key: string; sentAt: number; isRecent: boolean };
export type OpenReceives = ReadonlyMap<number, OpenReceive>;

export const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

export const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

export const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

function tryOf(orderId: number, lineId: number, pressedAt?: number) {
  const thing = `goods of ${openAttemptMapKey(orderId, lineId)}`;
  return openTry({ thing, what: thing, pressedAt });
}

/** The keys of those that came. They stay on the device until somebody has read that: the app may end before. */
const answered = new Set<string>();

export const hasAnswer = ({ key }: { key: string }) => answered.has(key);

export async function unansweredReceives(orderId: number, lineIds: number[], pressedAt?: number) {
  const found = await Promise.all(lineIds.map((id) => tryOf(orderId, id, pressedAt).find()));
  const open = found.flatMap((held, at): [number, OpenReceive][] => {
    if (!held) return [];
    const { key, before, sentAt } = held;
    // Before the app was updated, only the units were noted.
    const noted = Array.isArray(before) ? { sent: before as number[] } : (before as Sent);
    return [[lineIds[at] as number, { key, sentAt, ...noted, isRecent: Date.now() - sentAt < DAY_MS }]];
  });
  return new Map(open);
}

/** For a page, which asks nobody about them. */
export const shownAsUnanswered = async (orderId: number, lineIds: number[]): Promise<OpenReceives> =>
  new Map([...(await unansweredReceives(orderId, lineIds, 0))].filter(([, open]) => !hasAnswer(open)));

/** One key for the line, whatever quantity goes out with it. */
export async function getOrCreateReceiveIdempotencyKey(
  orderId: number,
  lineId: number,
  quantity: number,
  open?: Partial<OpenReceive>,
): Promise<string> {
  const key = open?.key ?? buildReceiveIdempotencyKey(orderId, lineId, createReceiveClientNonce());
  const others = open?.sent?.filter((sent) => sent !== quantity) ?? [];
  const before: Sent = { sent: [...others, quantity], received: open?.received };
  return (await tryOf(orderId, lineId).hold({ key, before })).key;
}

/** With a key, only that one is forgotten: another page may have begun the next receive by now. */
export const retireReceiveIdempotencyKey = (orderId: number, lineId: number, key?: string) =>
  tryOf(orderId, lineId).drop(key);

export const buildReceiveReceipts = (
  orderId: number,
  lines: Arrival[],
  open?: OpenReceives,
): Promise<ReceiveReceipt[]> =>
  Promise.all(
    lines
      .filter(({ quantity }) => quantity > 0)
      .map(async ({ item_id: id, quantity, received }) => ({
        item_id: id,
        quantity,
        idempotency_key: await getOrCreateReceiveIdempotencyKey(orderId, id, quantity, open?.get(id) ?? { received }),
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
    return 'An earlier try, with another quantity, has arrived after all. Receive that quantity again: it counts only once.';
  }
  return error instanceof Error ? error.message : 'Receive failed.';
}

/**
 * Has goods booked once, however often they are sent until an answer comes: those that are open go out again under their
 * keys.
 */
export async function receiveOnce(
  orderId: number,
  arrivals: Arrival[],
  open: OpenReceives,
  send: (receipts: ReceiveReceipt[]) => Promise<unknown>,
): Promise<void> {
  const receipts = await buildReceiveReceipts(orderId, arrivals, open);
  try {
    await send(receipts);
  } catch (error) {
    // Nothing came of this try. What went out before is still open, and another quantity is the better guess now.
    for (const receipt of isUndone(error, false) ? receipts : []) {
      const { item_id, quantity, idempotency_key: key } = receipt;
      const { sent, received } = open.get(item_id) ?? {};
      const tried = sent && [...sent].sort((a, b) => Number(b === quantity) - Number(a === quantity));
      if (tried) await tryOf(orderId, item_id).hold({ key, before: { sent: tried, received } });
      else await retireReceiveReceipts(orderId, [receipt]);
    }
    if (!isReceiveIdempotencyConflict(error)) throw error;
    throw new ApiError(receiveConflictMessage(error), { status: 409, cause: error });
  }
  for (const { item_id, idempotency_key } of receipts) {
    answered.add(idempotency_key);
    await tryOf(orderId, item_id).dropOnceRead(idempotency_key);
  }
}
