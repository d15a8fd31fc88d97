import { randomText } from '@/core/formats/text';
import type { ReceiveReceipt } from '@/records/purchase-order';

type ReceiveIdempotencyKey = `po:${number}:item:${number}:${string}`;

/**
 * The keys of lines whose receive has not succeeded yet, with the quantities sent. A retry uses the key again, so that the
 * backend books the goods once. All pages share this map, and it is never stored on the device.
 */
const heldKeys = new Map<string, { key: ReceiveIdempotencyKey; quantities: number[] }>();

const openAttemptMapKey = (orderId: number, lineId: number) => `${orderId}:${lineId}`;

const createReceiveClientNonce = () => `k-${Date.now().toString(36)}-${randomText(8)}`;

const buildReceiveIdempotencyKey = (orderId: number, lineId: number, nonce: string): ReceiveIdempotencyKey =>
  `po:${orderId}:item:${lineId}:${nonce}`;

function getOrCreateReceiveIdempotencyKey(orderId: number, lineId: number, quantity: number): string {
  const name = openAttemptMapKey(orderId, lineId);
  const { key, quantities } = heldKeys.get(name) ?? {
    key: buildReceiveIdempotencyKey(orderId, lineId, createReceiveClientNonce()),
    quantities: [],
  };
  heldKeys.set(name, { key, quantities: [...quantities, quantity] });
  return key;
}

/** The quantities of a line that were sent without a success. A retry repeats one of them under the line's key. */
export const unconfirmedQuantities = (orderId: number, lineId: number): number[] =>
  heldKeys.get(openAttemptMapKey(orderId, lineId))?.quantities ?? [];

const retireReceiveIdempotencyKey = (orderId: number, lineId: number) =>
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
