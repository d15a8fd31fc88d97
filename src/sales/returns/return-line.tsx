import { isSame } from '@/core/formats/lists';
import type { SaleItem } from '@/records/sale';
import { conditionsOf, type ReturnEntry, returnableQty } from './return-rules';
import { conditionFor } from './return-words';
import { SaleReverseItem, type SaleReverseItemProps } from './sale-reverse-item';

interface ReturnLineProps
  extends Partial<Pick<SaleReverseItemProps, 'onReturnConditionsChange' | 'onReturnConditionQtyChange'>> {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  entry: ReturnEntry;
  onToggle: () => void;
  onChange: (changes: Partial<ReturnEntry>) => void;
}

/** A line of a sale with what was said of it. Conditions are taken as they come, unless they are dealt with apart. */
export function ReturnLine({ item, ticked, entry, onToggle, onChange, ...checked }: ReturnLineProps) {
  const { qty, conditions, conditionsQty, reason, note } = entry;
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
      toggleItem={onToggle}
      onReturnQtyChange={(_id, units) => onChange({ qty: units })}
      onReturnConditionsChange={(_id, names) => onChange({ conditions: names })}
      onReturnConditionQtyChange={(_id, name, units) =>
        onChange({ conditionsQty: { ...conditionsQty, [name]: units } })
      }
      onReturnReasonChange={(_id, word) =>
        // The condition goes with the reason until they have chosen another one.
        onChange({
          reason: word,
          ...(isSame(conditionsOf(entry), [conditionFor(reason)]) && { conditions: [conditionFor(word)] }),
        })
      }
      onReturnReasonNoteChange={(_id, text) => onChange({ note: text })}
      {...checked}
    />
  );
}
