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
  const formValue = String(value ?? '');
  // The backend writes a whole number as "12.00" too, which must not become 1,200.
  const number = useDecimals === false ? formValue.replace(/\..*/, '') : formValue;
  const money = useMoneyInput({
    initialValue: number,
    useDecimals,
    fillOnBlur: fillDecimalsOnBlur,
    showCurrencySymbol: showCurrency,
  });

  // The form's new value is mostly what was typed here, which the field shows already. Any other one replaces it.
  const [last, setLast] = useState({ formValue, typed: formValue });
  if (formValue !== last.formValue) {
    if (formValue !== last.typed) money.setValue(number);
    setLast({ formValue, typed: formValue });
  }

  return (
    <FormTextInput
      keyboardType={useDecimals === false ? 'number-pad' : 'decimal-pad'}
      selectTextOnFocus
      {...field}
      value={money.value}
      selection={money.selection}
      onSelectionChange={money.onSelectionChange}
      onFocus={money.onFocus}
      onBlur={money.onBlur}
      onChangeText={(text) => {
        const typed = plainNumber(money.onChangeText(text));
        setLast((now) => ({ ...now, typed }));
        onChangeText?.(typed);
      }}
    />
  );
});
