import { useState } from 'react';
import { Alert } from 'react-native';
import { Text } from 'react-native-paper';
import { CustomDialog } from '@/design/windows/custom-dialog';
import { withPoint } from '@/forms/number-text';
import { TextInput } from '@/forms/text-input';
import type { PriceType, Product } from '@/records/product';

type Multipliers = Product['price_calculator'];

type PriceCalculatorDialogProps = {
  priceType: PriceType;
  multipliers: Multipliers;
  onSave: (multipliers: Multipliers) => void;
  onClose: () => void;
};

const EXAMPLE =
  'If your cost price is ₦10,000, and you set initial price multiplier to 1.5 and final price multiplier to 1.2, then the calculator will calculate initial price as ₦15,000 (10,000 * 1.5) and final price as ₦12,000 (10,000 * 1.2).';

const textOf = (multiplier: number) => (multiplier ? String(multiplier) : '');
const isMultiplier = (value: number) => Number.isFinite(value) && value > 0;

/** Edits the multipliers that make prices from the cost of a variant. Mounted while it is open. */
export function PriceCalculatorDialog({ priceType, multipliers, onSave, onClose }: PriceCalculatorDialogProps) {
  const [initialText, setInitialText] = useState(textOf(multipliers.initial));
  const [finalText, setFinalText] = useState(textOf(multipliers.final));
  const isVariable = priceType === 'variable';

  const save = () => {
    const initial = isVariable ? Number(initialText) : 0;
    const final = Number(finalText);
    if (!isMultiplier(final) || (isVariable && !isMultiplier(initial))) {
      Alert.alert('Error', 'Please enter valid positive numbers for price multipliers.');
      return;
    }
    onSave({ initial, final });
    onClose();
  };

  return (
    <CustomDialog
      visible
      onHide={onClose}
      title="Price calculator"
      okButton={{ label: 'Save', onPress: save }}
      content={
        <>
          <Text variant="bodyMedium">{`Usage example:\n${EXAMPLE}`}</Text>
          {isVariable ? (
            <TextInput
              title="Initial price multiplier"
              placeholder="e.g. 1.5"
              helperText="Initial price is the first calling price to buyers."
              keyboardType="decimal-pad"
              value={initialText}
              onChangeText={(text) => setInitialText(withPoint(text))}
            />
          ) : null}
          <TextInput
            title="Final price multiplier"
            placeholder="e.g. 1.2"
            helperText="Final price is the last price of your item."
            keyboardType="decimal-pad"
            value={finalText}
            onChangeText={(text) => setFinalText(withPoint(text))}
          />
        </>
      }
    />
  );
}
