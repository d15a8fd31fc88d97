import { useEffect, useRef, useState } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import type { Variant } from '@/records/variant';
import { inOrder, useVariantReorder } from '../changes';

/** Several drags within this time are saved with one call. */
const REORDER_DELAY_MS = 3000;

const idsOf = (variants: Variant[]) => variants.map(({ id }) => id);

/** The variants in the order into which the user drags them, saved a moment after the last drag. */
export function useVariantOrder(productId: number, variants: Variant[]) {
  const { showSnackbar } = useAlertOperations();
  const { mutateAsync: saveOrder } = useVariantReorder(productId);
  /** The ids in the dragged order, until that is stored. */
  const [order, setOrder] = useState<number[]>();
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const shown = order ? inOrder(variants, order) : variants;

  async function save(ids: number[], before: number[]) {
    // The order of a later drag stays.
    const replaceOrder = (next?: number[]) => setOrder((latest) => (latest === ids ? next : latest));
    try {
      await saveOrder(ids);
      replaceOrder();
      showSnackbar({ message: 'Variant order saved', variant: 'success' });
    } catch (error) {
      replaceOrder(before);
      reportFailure(error, 'Failed to save variant order', undefined, true);
    }
  }

  function move(next: Variant[]) {
    const [before, ids] = [idsOf(shown), idsOf(next)];
    if (ids.join() === before.join()) return;
    setOrder(ids);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => void save(ids, before), REORDER_DELAY_MS);
  }

  function moveBy(variant: Variant, places: -1 | 1) {
    const from = shown.indexOf(variant);
    move(shown.toSpliced(from, 1).toSpliced(Math.max(0, from + places), 0, variant));
  }

  return { shown, move, moveBy };
}
