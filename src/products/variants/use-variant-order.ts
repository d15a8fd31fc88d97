import { useEffect, useRef, useState } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import type { Variant } from '@/records/variant';
import { useVariantReorder } from '../changes';

/** Long enough for several drags, which are then saved as one. */
const REORDER_DELAY_MS = 3000;

type Order = {
  ids: number[];
  /** Those that were changed into this one: the list stands in one of them, unless somebody else has changed it. */
  known: number[][];
  /** When the list was loaded that stands in this order, until it is loaded anew. None: it is still to be saved. */
  of?: number;
};

const idsOf = (variants: Variant[]) => variants.map(({ id }) => id);

function sortBy(variants: Variant[], ids: number[]) {
  const place = ({ id }: Variant) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
  return [...variants].sort((a, b) => place(a) - place(b));
}

/** The variants in the order into which the user drags them. It is saved a moment after the last drag. */
export function useVariantOrder(productId: number, variants: Variant[], loadedAt: number) {
  const { showSnackbar } = useAlertOperations();
  const { mutateAsync } = useVariantReorder(productId);
  const [order, setOrder] = useState<Order | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const isInForce = order && (!order.of || order.of === loadedAt);
  const shown = isInForce ? sortBy(variants, order.ids) : variants;

  async function save({ ids, known }: Order, before: number[]) {
    // Unless it was dragged again meanwhile.
    const settle = (next: number[]) =>
      setOrder((latest) => (latest?.ids === ids ? { ids: next, known, of: loadedAt } : latest));
    try {
      await mutateAsync({ variantIds: ids, known });
      settle(ids);
      showSnackbar({ message: 'Variant order saved', variant: 'success' });
    } catch (error) {
      settle(before);
      reportFailure(error, 'Failed to save variant order', undefined, true);
    }
  }

  function move(next: Variant[]) {
    const before = idsOf(shown);
    const known = order && !order.of ? order.known : [idsOf(variants)];
    const moved = { ids: idsOf(next), known: [...known, before] };
    if (moved.ids.join() === before.join()) return;
    setOrder(moved);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => void save(moved, before), REORDER_DELAY_MS);
  }

  function moveBy(variant: Variant, places: -1 | 1) {
    const from = shown.indexOf(variant);
    move(shown.toSpliced(from, 1).toSpliced(Math.max(0, from + places), 0, variant));
  }

  return { shown, move, moveBy };
}
