import { randomText } from '@/core/formats/text';
import type { ReceiveReceipt } from '@/records/purchase-order';

type ReceiveIdempotencyKey = `po:${number}:item:${number}:${string}`;

/**
 * The keys of lines that were sent and not received yet, with the quantities sent. They are only in memory, and shared by all
 * pages: until a receive succeeds, its line goes out under the same key, and the backend books it once.
 */
const heldKeys = new Map<string, { key: ReceiveIdempotencyKey; quantities: Set<number> }>();

export const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

export const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

export const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

export function getOrCreateReceiveIdempotencyKey(orderId: number, lineId: number, quantity: number): string {
  const name = openAttemptMapKey(orderId, lineId);
  const key = buildReceiveIdempotencyKey(orderId, lineId, createReceiveClientNonce());
  const held = heldKeys.get(name) ?? { key, quantities: new Set() };
  heldKeys.set(name, held);
  held.quantities.add(quantity);
  return held.key;
}

/** Whether a receive of this quantity got no success yet. The backend accepts exactly that quantity again. */
export const isRetry = (orderId: number, lineId: number, quantity: number) =>
  heldKeys.get(openAttemptMapKey(orderId, lineId))?.quantities.has(quantity) ?? false;

export const retireReceiveIdempotencyKey = (orderId: number, lineId: number) =>
  heldKeys.delete(openAttemptMapKey(orderId, lineId));

export const buildReceiveReceipts = (
  orderId: number,
  lines: Pick<ReceiveReceipt, 'item_id' | 'quantity'>[],
): ReceiveReceipt[] =>
  lines
    .filter(({ quantity }) => quantity > 0)
    .map(({ item_id, quantity }) => ({
      item_id,
      quantity,
      idempotency_key: getOrCreateReceiveIdempotencyKey(orderId, item_id, quantity),
    }));

export function retireReceiveReceipts(orderId: number, receipts: ReceiveReceipt[]) {
  for (const { item_id } of receipts) retireReceiveIdempotencyKey(orderId, item_id);
}

type Failure = { status?: number; data?: { code?: string } | null } | undefined;

/** The key was used before, with another quantity. */
export function isReceiveIdempotencyConflict(error: unknown): boolean {
  const { status, data } = (error as Failure) ?? {};
  return status === 409 && (!data?.code || data.code === 'IDEMPOTENCY_CONFLICT');
}

export function receiveConflictMessage(error: unknown): string {
  if (isReceiveIdempotencyConflict(error)) {
    return 'This receive key was already used with a different quantity. Use a new receive, or retry the exact previous quantity.';
  }
  return error instanceof Error ? error.message : 'Receive failed.';
}
