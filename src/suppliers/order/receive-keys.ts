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
type OpenReceive = Sent & {
  key: string;
  sentAt: number;
  isRecent: boolean;
  /** Another delivery has taken its place as the line's own. */
  isApart?: boolean;
};
export type OpenReceives = ReadonlyMap<number, OpenReceive>;

const idsOf = (arrivals: Arrival[]) => arrivals.map(({ item_id }) => item_id);

export const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

export const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

export const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

function tryOf(orderId: number, lineId: number, pressedAt?: number) {
  const thing = `goods of ${openAttemptMapKey(orderId, lineId)}`;
  return openTry({ thing, what: thing, pressedAt });
}

/** What came without an answer, by its quantity, once another delivery has taken its place as the line's own. */
const apartOf = (orderId: number, lineId: number, quantity: number) =>
  openTry({ what: `${quantity} of ${openAttemptMapKey(orderId, lineId)}` });

const placeOf = (orderId: number, lineId: number, quantity: number, open?: Partial<OpenReceive>) =>
  open?.isApart ? apartOf(orderId, lineId, quantity) : tryOf(orderId, lineId);

/** Those that are open, by their lines. */
async function openOf(tries: [lineId: number, ReturnType<typeof openTry>][]): Promise<OpenReceives> {
  const found = await Promise.all(tries.map(async ([id, one]) => [id, await one.find()] as const));
  const toOpen = ({ key, before, sentAt }: NonNullable<(typeof found)[number][1]>): OpenReceive => ({
    key,
    sentAt,
    // Before the app was updated, only the units were noted.
    ...(Array.isArray(before) ? { sent: before as number[] } : (before as Sent)),
    isRecent: Date.now() - sentAt < DAY_MS,
  });
  return new Map(found.flatMap(([id, held]) => (held ? [[id, toOpen(held)]] : [])));
}

/** The keys of those that came. They stay on the device until somebody has read that: the app may end before. */
const answered = new Set<string>();

export const unansweredReceives = (orderId: number, lineIds: number[], pressedAt?: number) =>
  openOf(lineIds.map((id) => [id, tryOf(orderId, id, pressedAt)]));

/** For a page, which asks nobody about them. */
export const shownAsUnanswered = async (orderId: number, lineIds: number[]): Promise<OpenReceives> =>
  new Map([...(await unansweredReceives(orderId, lineIds, 0))].filter(([, { key }]) => !answered.has(key)));

/** What these may be: as many units that were told apart, else what the line has sent last. */
export async function mayBe(orderId: number, arrivals: Arrival[]): Promise<OpenReceives> {
  const own = await unansweredReceives(orderId, idsOf(arrivals));
  const others = arrivals.filter(({ item_id, quantity }) => !own.get(item_id)?.sent.includes(quantity));
  const apart = await openOf(others.map(({ item_id: id, quantity }) => [id, apartOf(orderId, id, quantity)]));
  return new Map([...own, ...[...apart].map(([id, open]) => [id, { ...open, isApart: true }] as const)]);
}

/** It has come: what is received now is another one. The same again is still asked about, unless nobody could tell them apart. */
export async function tellApart(orderId: number, lineId: number, open: OpenReceive | undefined, isAlike: boolean) {
  if (!open) return;
  const { key, sent, received } = open;
  await retireReceiveIdempotencyKey(orderId, lineId, key);
  for (const quantity of isAlike ? [] : sent)
    await apartOf(orderId, lineId, quantity).hold({ key, before: { sent: [quantity], received } });
}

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
  return (await placeOf(orderId, lineId, quantity, open).hold({ key, before })).key;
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
 * Has goods booked once, however often they are sent until an answer comes. What the user was told to try again goes out
 * under its key, even if its answer has come just then.
 */
export async function receiveOnce(
  orderId: number,
  arrivals: Arrival[],
  told: OpenReceives,
  send: (receipts: ReceiveReceipt[]) => Promise<unknown>,
): Promise<void> {
  const open = new Map([...(await unansweredReceives(orderId, idsOf(arrivals))), ...told]);
  const receipts = await buildReceiveReceipts(orderId, arrivals, open);
  try {
    await send(receipts);
  } catch (error) {
    // Nothing came of this try. What went out before is still open, and another quantity is the better guess now.
    for (const receipt of isUndone(error, false) ? receipts : []) {
      const { item_id, quantity, idempotency_key } = receipt;
      const { sent, received } = open.get(item_id) ?? {};
      const tried = sent && [...sent].sort((a, b) => Number(b === quantity) - Number(a === quantity));
      if (tried)
        await placeOf(orderId, item_id, quantity, open.get(item_id)).hold({
          key: idempotency_key,
          before: { sent: tried, received },
        });
      else await retireReceiveReceipts(orderId, [receipt]);
    }
    if (!isReceiveIdempotencyConflict(error)) throw error;
    throw new ApiError(receiveConflictMessage(error), { status: 409, cause: error });
  }
  for (const { item_id, quantity, idempotency_key } of receipts) {
    answered.add(idempotency_key);
    await placeOf(orderId, item_id, quantity, open.get(item_id)).dropOnceRead(idempotency_key);
  }
}
