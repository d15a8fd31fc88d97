import type { SaleItem } from '@/records/sale';
import { type ReturnEntry, returnableQty } from '../returns/return-rules';
import { SaleReverseItem } from '../returns/sale-reverse-item';
import { type ChangeEntries, entryOf } from './exchange-entries';

interface ReturnCardProps {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  said?: ReturnEntry;
  change: ChangeEntries;
}

/** A line of the sale that can come back. */
export function ReturnCard({ item, ticked, said, change }: ReturnCardProps) {
  const { qty, conditions, conditionsQty, reason, note } = entryOf(item, said);
  const say = (words: Partial<ReturnEntry>) =>
    change(({ returns }) => ({ returns: { ...returns, [item.id]: { ...entryOf(item, returns[item.id]), ...words } } }));
  const toggle = () =>
    change((now) => {
      const next = new Set(now.ticked);
      if (!next.delete(item.id)) next.add(item.id);
      return { ticked: next };
    });
  return (
    <SaleReverseItem
      item={item}
      selectedItemIds={ticked}
      maxReturnableQty={returnableQty(item)}
      returnQty={qty}
      returnConditions={conditions}
      returnConditionsQty={conditionsQty}
      returnReason={reason}
      returnReasonNote={note}
      toggleItem={toggle}
      onReturnQtyChange={(_, units) => say({ qty: units })}
      onReturnConditionsChange={(_, names) => say({ conditions: names })}
      onReturnConditionQtyChange={(_, name, units) => say({ conditionsQty: { ...conditionsQty, [name]: units } })}
      onReturnReasonChange={(_, word) => say({ reason: word })}
      onReturnReasonNoteChange={(_, text) => say({ note: text })}
    />
  );
}
