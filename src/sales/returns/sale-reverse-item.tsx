import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { CheckRow } from '@/design/buttons/check-box';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { InputLabel } from '@/forms/input-label';
import { QuantityInput } from '@/forms/quantity-input';
import { SelectInput } from '@/forms/select-input';
import { TextInput } from '@/forms/text-input';
import type { SaleItem } from '@/records/sale';
import type { ReturnCondition, ReturnReason } from '@/records/sale-requests';
import { itemName } from '../sale-facts';
import { NOTE_HINTS, RETURN_CONDITIONS, RETURN_REASONS } from './return-words';

interface SaleReverseItemProps {
  item: Pick<SaleItem, 'id' | 'product_title' | 'title' | 'quantity' | 'returned_qty'>;
  /** Ids of the lines that are ticked. */
  selectedItemIds: ReadonlySet<number>;
  maxReturnableQty: number;
  returnQty: number;
  returnConditions: ReturnCondition[];
  /** Units per condition. Used only if there are several conditions. */
  returnConditionsQty: Partial<Record<ReturnCondition, number>>;
  returnReason: ReturnReason;
  returnReasonNote?: string;
  toggleItem: () => void;
  onReturnQtyChange: (quantity: number) => void;
  onReturnConditionsChange: (conditions: ReturnCondition[]) => void;
  onReturnConditionQtyChange: (condition: ReturnCondition, quantity: number) => void;
  onReturnReasonChange: (reason: ReturnReason) => void;
  onReturnReasonNoteChange: (note: string) => void;
}

/** Edits the return of one line: quantity, conditions and reason. The parent keeps the values. */
export function SaleReverseItem({ item, selectedItemIds, toggleItem, ...fields }: SaleReverseItemProps) {
  const { maxReturnableQty, returnConditions } = fields;
  const { colors } = useTheme();
  const isTicked = selectedItemIds.has(item.id);
  return (
    <AppSurface gap={16}>
      <CheckRow
        label={itemName(item)}
        detail={`Quantity: ${item.quantity - item.returned_qty} Returnable: ${maxReturnableQty}`}
        checked={isTicked}
        // A ticked line can always be unticked.
        disabled={maxReturnableQty === 0 && !isTicked}
        onChange={toggleItem}
      />
      {returnConditions.includes('used') ? (
        <Text variant="bodySmall" style={[styles.note, { color: colors.secondary, borderColor: colors.secondary }]}>
          A new variant will be created for each returned used item since a used item price will be different from new.
          Visit the product detail screen to find the new variants and adjust accordingly.
        </Text>
      ) : null}
      {isTicked ? <ReturnFields {...fields} /> : null}
    </AppSurface>
  );
}

type ReturnFieldsProps = Omit<SaleReverseItemProps, 'item' | 'selectedItemIds' | 'toggleItem'>;

/** Memoized: ticking one line doesn't draw the fields of the others. */
const ReturnFields = memo(function ReturnFields({
  maxReturnableQty,
  returnQty,
  returnConditions,
  returnConditionsQty,
  returnReason,
  returnReasonNote = '',
  onReturnQtyChange,
  onReturnConditionsChange,
  onReturnConditionQtyChange,
  onReturnReasonChange,
  onReturnReasonNoteChange,
}: ReturnFieldsProps) {
  const noteHint = NOTE_HINTS[returnReason];
  const [first = 'new', ...others] = returnConditions;
  const conditions = {
    title: 'Returned conditions',
    size: 'sm',
    options: RETURN_CONDITIONS,
    helperText: 'Select conditions that applies to individual items returned',
    placeholder: RETURN_CONDITIONS.find(({ value }) => value === first)?.label,
  } as const;
  return (
    <>
      <QuantityInput
        name="qty"
        label="Returned qty"
        data={{ qty: returnQty }}
        max={maxReturnableQty}
        onChange={(_name, quantity) => onReturnQtyChange(quantity)}
      />
      {returnQty > 1 ? (
        <SelectInput {...conditions} isMultiple value={returnConditions} onChange={onReturnConditionsChange} />
      ) : (
        <SelectInput
          {...conditions}
          // After the quantity was lowered to 1, the old conditions show as a hint, and a pick replaces them.
          value={others.length ? undefined : first}
          onChange={(chosen: ReturnCondition) => onReturnConditionsChange([chosen])}
        />
      )}
      {others.length ? (
        <View style={styles.split}>
          <InputLabel label="Qty of items affected by each condition" size="sm" />
          {returnConditions.map((condition) => {
            const name = RETURN_CONDITIONS.find(({ value }) => value === condition)?.name ?? condition;
            return (
              <View key={condition} style={styles.condition}>
                <Text variant="bodyMedium" style={styles.name}>
                  {name}
                </Text>
                <QuantityInput
                  name={condition}
                  label={name}
                  style="minimal"
                  data={returnConditionsQty}
                  max={returnQty}
                  onChange={(_name, quantity) => onReturnConditionQtyChange(condition, quantity)}
                />
              </View>
            );
          })}
        </View>
      ) : null}
      <SelectInput
        title="Return reason"
        size="sm"
        options={RETURN_REASONS}
        value={returnReason}
        helperText={`Choose a reason that explains why item${returnQty > 1 ? 's' : ''} was returned`}
        onChange={onReturnReasonChange}
      />
      {noteHint ? (
        <TextInput
          title="Specify reason"
          size="sm"
          placeholder="Reason note"
          multiline
          numberOfLines={4}
          value={returnReasonNote}
          helperText={noteHint}
          onChangeText={onReturnReasonNoteChange}
        />
      ) : null}
    </>
  );
});

const styles = StyleSheet.create({
  note: { padding: 12, borderWidth: 1, borderRadius: 8 },
  split: { gap: 8 },
  condition: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1 },
});
