import { memo, useState } from 'react';
import type { TextFieldProps } from './text-field';
import { FormTextInput } from './text-input';
import { useMoneyInput } from './use-money-input';

interface NumberInputProps extends Omit<TextFieldProps, 'value' | 'onChangeText'> {
  value?: string | number | null;
  /** Gets the plain number: "1250.5", never "1,250.50". */
  onChangeText?: (text: string) => void;
  useDecimals?: boolean;
  fillDecimalsOnBlur?: boolean;
  showCurrency?: boolean;
}

const plainNumber = (cleaned: string) => (cleaned === '' || cleaned === '.' ? '' : String(Number(cleaned)));

/** A number field. It renders again only when its own props change. */
export const NumberInput = memo(function NumberInput({
  value,
  onChangeText,
  useDecimals,
  fillDecimalsOnBlur,
  showCurrency = false,
  ...field
}: NumberInputProps) {
  const outer = String(value ?? '');
  // The backend writes a whole number as "12.00" too, which must not become 1,200.
  const given = useDecimals === false ? outer.replace(/\..*/, '') : outer;
  const money = useMoneyInput({
    initialValue: given,
    useDecimals,
    fillOnBlur: fillDecimalsOnBlur,
    showCurrencySymbol: showCurrency,
  });

  // Takes up a value that the form has set itself, but not the one that the form echoes.
  const [seen, setSeen] = useState({ outer, reported: outer });
  if (outer !== seen.outer) {
    if (outer !== seen.reported) money.setValue(given);
    setSeen({ outer, reported: outer });
  }

  return (
    <FormTextInput
      keyboardType={useDecimals === false ? 'number-pad' : 'decimal-pad'}
      {...field}
      value={money.value}
      selection={money.selection}
      onSelectionChange={money.onSelectionChange}
      onFocus={money.onFocus}
      onBlur={money.onBlur}
      onChangeText={(typed) => {
        const reported = plainNumber(money.onChangeText(typed));
        setSeen((now) => ({ ...now, reported }));
        onChangeText?.(reported);
      }}
    />
  );
});
