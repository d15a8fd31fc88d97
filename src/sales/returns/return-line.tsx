import type { SaleItem } from '@/records/sale';
import { conditionsOf, type ReturnEntry, returnableQty } from './return-rules';
import { SaleReverseItem } from './sale-reverse-item';

interface ReturnLineProps {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  entry: ReturnEntry;
  onToggle: () => void;
  onChange: (changes: Partial<ReturnEntry>) => void;
}

/** Edits the entry of one line of a sale. */
export function ReturnLine({ item, ticked, entry, onToggle, onChange }: ReturnLineProps) {
  const { qty, conditionsQty, reason, note } = entry;
  return (
    <SaleReverseItem
      item={item}
      selectedItemIds={ticked}
      maxReturnableQty={returnableQty(item)}
      returnQty={qty}
      returnConditions={conditionsOf(entry)}
      returnConditionsQty={conditionsQty}
      returnReason={reason}
      returnReasonNote={note}
      toggleItem={onToggle}
      onReturnQtyChange={(units) => onChange({ qty: units })}
      onReturnConditionsChange={(conditions) => onChange({ conditions })}
      onReturnConditionQtyChange={(name, units) => onChange({ conditionsQty: { ...conditionsQty, [name]: units } })}
      onReturnReasonChange={(chosen) => onChange({ reason: chosen })}
      onReturnReasonNoteChange={(text) => onChange({ note: text })}
    />
  );
}
