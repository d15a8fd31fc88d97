import { StyleSheet, View } from 'react-native';
import { useBoolean } from '@/core/use-boolean';
import { IconButton } from '@/design/buttons/icon-button';
import { FieldFrame } from '@/forms/field-frame';
import { wholeNumber } from '@/forms/form-rules';
import { QuantityInput } from '@/forms/quantity-input';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import type { VariantCondition } from '@/records/variant';
import { ScannerDialog } from '../scanner/scanner-dialog';
import { BatchList, type BatchListProps } from './batch-list';
import { StepIntro, type StepProps } from './step';

const CONDITIONS: { label: string; value: VariantCondition }[] = [
  { label: 'New', value: 'new' },
  { label: 'Used', value: 'used' },
];

const BARCODE_HINT =
  'You can scan the barcode using your device camera or enter it manually. MAKE SURE TO CROSS CHECK THE BARCODE NUMBER TO BE SURE IT IS CORRECT.';
const FIXED_QUANTITY =
  'You cannot change quantity from here once variant is created. Please adjust in product detail screen instead';

/** The second step: condition, barcode and first stock. */
export function SettingsStep(props: StepProps & Pick<BatchListProps, 'onOpen'>) {
  const { f, form, product, isEdit, onOpen } = props;
  const { values, setField } = form;
  /** Checks a number of units. That of a stored variant can't be changed here, and may be 0. */
  const atLeast = (least: number, tooFew: string) => (units: number) =>
    isEdit || (units < least ? tooFew : wholeNumber(String(units)));
  const lowStock = f.raw<number>('low_stock_count', {
    label: 'Stock threshold',
    required: true,
    validate: atLeast(0, 'Low stock threshold must be 0 or higher.'),
  });

  return (
    <>
      <StepIntro
        title="Variant Settings"
        text="Set the variant condition, barcode and stock. You can also add batches if this variant has expiry date."
        isEdit={isEdit}
      />
      <SelectInput
        title="Variant Condition"
        border
        options={CONDITIONS}
        {...f.raw<VariantCondition>('condition', { label: 'Variant condition', required: true })}
        disabled={isEdit}
        helperText={
          isEdit ? 'You cannot change condition after variant creation.' : 'Select the condition of this variant'
        }
      />
      {product.has_barcode ? <BarcodeField {...props} /> : null}
      {product.has_expiry ? (
        <BatchList f={f} form={form} isEdit={isEdit} onOpen={onOpen} />
      ) : (
        <QuantityInput
          name="quantity"
          label="Variant quantity"
          required
          min={1}
          maxLength={8}
          data={{ ...values }}
          onChange={setField}
          disabled={isEdit}
          autoFocus={!isEdit && !product.has_barcode && !values.quantity}
          error={f.raw('quantity', { validate: atLeast(1, 'Variant quantity must be at least 1.') }).errorMessage}
          helperText={isEdit ? FIXED_QUANTITY : 'How many units of this variant are available in store?'}
        />
      )}
      <QuantityInput
        name="low_stock_count"
        label="Low stock threshold"
        required
        data={{ ...values }}
        onChange={setField}
        disabled={isEdit}
        error={lowStock.errorMessage}
        helperText={
          isEdit
            ? 'You cannot change low stock threshold from here once variant is created.'
            : 'Alert when available quantity is at or below this level. You can set a value higher than current stock.'
        }
      />
    </>
  );
}

function BarcodeField({ f, form }: Pick<StepProps, 'f' | 'form'>) {
  const scanner = useBoolean();
  const { value, onChangeText, onBlur, ...field } = f.text('barcode');
  return (
    <FieldFrame title="Barcode number" helperText={BARCODE_HINT} {...field}>
      <View style={styles.row}>
        <View style={styles.fill}>
          <FormTextInput
            accessibilityLabel="Barcode number"
            placeholder="Enter or scan barcode."
            value={value}
            onChangeText={onChangeText}
            onBlur={onBlur}
          />
        </View>
        <IconButton icon="barcode-scan" mode="tonal" accessibilityLabel="Scan barcode" onPress={scanner.onTrue} />
      </View>
      <ScannerDialog
        dialog={scanner}
        handleLookup={(code) => {
          form.setField('barcode', code);
          scanner.onFalse();
        }}
      />
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1 },
});
