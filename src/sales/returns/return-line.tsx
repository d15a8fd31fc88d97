import type { SaleItem } from '@/records/sale';
import { conditionsOf, type ReturnEntry, returnableQty } from './return-rules';
import { SaleReverseItem, type SaleReverseItemProps } from './sale-reverse-item';

interface ReturnLineProps
  extends Partial<Pick<SaleReverseItemProps, 'onReturnConditionsChange' | 'onReturnConditionQtyChange'>> {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  entry: ReturnEntry;
  onToggle: () => void;
  onChange: (changes: Partial<ReturnEntry>) => void;
}

/** Binds `SaleReverseItem` to an entry. Conditions are stored unchecked, unless handlers for them are passed. */
export function ReturnLine({ item, ticked, entry, onToggle, onChange, ...checked }: ReturnLineProps) {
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
      onReturnQtyChange={(_id, units) => onChange({ qty: units })}
      onReturnConditionsChange={(_id, names) => onChange({ conditions: names })}
      onReturnConditionQtyChange={(_id, name, units) =>
        onChange({ conditionsQty: { ...conditionsQty, [name]: units } })
      }
      onReturnReasonChange={(_id, word) => onChange({ reason: word })}
      onReturnReasonNoteChange={(_id, text) => onChange({ note: text })}
      {...checked}
    />
  );
}
