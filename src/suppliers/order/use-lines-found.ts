import { useState } from 'react';
import { useIsInView } from '@/design/use-is-in-view';
import type { PurchaseOrder, PurchaseOrderLine } from '@/records/purchase-order';

type Lines = ReadonlyMap<number, PurchaseOrderLine>;

/**
 * Whoever unpacks goes by the lines as they found them when they opened the order, or typed what has come: whatever has
 * changed since is somebody else's, even if it shows by now.
 */
export function useLinesFound(order: PurchaseOrder | undefined, isSettled: boolean, isTyped: (id: number) => boolean) {
  const isInView = useIsInView();
  const [found, setFound] = useState<Lines>(new Map());
  const shown = isInView && order ? order.items.filter(({ id }) => isSettled || isTyped(id)) : [];
  const kept = [...found].filter(([id]) => isInView || isTyped(id));
  const lines: Lines = new Map([...shown.map((line) => [line.id, line] as const), ...kept]);
  if (lines.size !== found.size) setFound(lines);
  return {
    found,
    /** They have read of these, or it was they who received them. */
    find: (seen: PurchaseOrderLine[]) =>
      setFound((now) => new Map([...now, ...seen.map((line) => [line.id, line] as const)])),
  };
}
