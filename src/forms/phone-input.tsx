import { getCountryCallingCode } from 'libphonenumber-js';
import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { countryList } from '@/core/tables/countries';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import { flagOf } from './country-flag';
import { FieldFrame, useFieldNote } from './field-frame';
import { FIELD_TEXT_SIZE } from './field-props';
import { normalizeCountryCode, phoneValueForForm, splitPhoneValue, validatePhoneValue } from './phone-value';
import { SelectSheet } from './select-sheet';
import type { FieldBuilders } from './use-app-form';
import { NO_RING, useFocus } from './use-focus';

interface PhoneNumberInputProps {
  // biome-ignore lint/suspicious/noExplicitAny: the builder of whichever form the number belongs to
  telephone: FieldBuilders<any>['telephone'];
  fieldName: string;
  countryCode?: string;
  title?: string;
  label?: string;
  required?: boolean;
  placeholder?: string;
  disabled?: boolean;
  helperText?: string;
  /** The record's other number, which must be different. */
  field2?: { label?: string; value?: string };
}

function callingCode(country: string): string {
  try {
    return `+${getCountryCallingCode(country as Parameters<typeof getCountryCallingCode>[0])}`;
  } catch {
    return '';
  }
}

const countryOptions = () =>
  [...countryList]
    .sort((a, b) => (a.label.toLowerCase() < b.label.toLowerCase() ? -1 : 1))
    .flatMap(({ code, label }) => {
      const dial = callingCode(code);
      return dial ? [{ label: `${flagOf(code)}  ${label}`, value: code, description: dial }] : [];
    });

const isInternational = (typed: string) => typed.trim().startsWith('+');

/** A phone number, typed as people of its country write it and kept in its international form. */
export function PhoneNumberInput({
  telephone,
  fieldName,
  countryCode,
  title,
  label,
  required,
  placeholder,
  disabled,
  helperText,
  field2,
}: PhoneNumberInputProps) {
  const { colors } = useTheme();
  const binding = telephone(fieldName, {
    required,
    label: label || title || 'Phone number',
    validate: (value: string) =>
      validatePhoneValue(value, {
        label: label || title || 'This number',
        otherValue: field2?.value,
        otherLabel: field2?.label,
      }),
  });
  const note = { error: binding.error, errorMessage: binding.errorMessage, helperText };
  const { noteId, described } = useFieldNote({ ...note, required });
  const [isPicking, setIsPicking] = useState(false);
  const focus = useFocus();

  // The typed number and the value last reported. Any other value was set by the form, and is taken up.
  const [held, setHeld] = useState(() => ({ ...splitPhoneValue(binding.value, countryCode), reported: binding.value }));
  let shown = held;
  if (binding.value !== held.reported) {
    shown = { ...splitPhoneValue(binding.value, held.countryCode ?? countryCode), reported: binding.value };
    setHeld(shown);
  } else if (!held.countryCode && normalizeCountryCode(countryCode)) {
    shown = { ...held, countryCode: normalizeCountryCode(countryCode) };
    setHeld(shown);
  }

  const report = (nationalNumber: string, country: string | undefined) => {
    const reported = phoneValueForForm(nationalNumber, country);
    // A number that was pasted with its country code sets the country.
    const pasted = isInternational(nationalNumber) ? splitPhoneValue(reported).countryCode : undefined;
    setHeld({ nationalNumber, countryCode: pasted ?? normalizeCountryCode(country), reported });
    if (reported !== binding.value) binding.onChangeText(reported);
  };

  const country = shown.countryCode;
  return (
    <FieldFrame {...note} title={title} required={required} noteId={noteId}>
      <View
        style={[
          styles.box,
          { borderColor: colors.outlineVariant, backgroundColor: colors.surface },
          focus.isFocused && { borderColor: colors.primary },
          binding.error && { borderColor: colors.error },
          disabled && styles.disabled,
        ]}
      >
        {country ? (
          <>
            <Touchable
              disabled={disabled}
              accessibilityLabel={`Country code ${callingCode(country)}`}
              onPress={() => setIsPicking(true)}
              style={[styles.country, { borderColor: colors.outlineVariant }]}
            >
              <Text
                variant="bodyMedium"
                style={{ color: colors.onSurface }}
              >{`${flagOf(country)} ${callingCode(country)}`}</Text>
              <Icon source="chevron-down" size={14} color={colors.onSurfaceVariant} />
            </Touchable>
            <TextInput
              {...described}
              value={shown.nationalNumber}
              onChangeText={(text) => report(text, country)}
              onFocus={focus.onFocus}
              onBlur={() => {
                focus.onBlur();
                binding.onBlur();
              }}
              placeholder={placeholder || binding.label}
              placeholderTextColor={colors.onSurfaceVariant}
              keyboardType="phone-pad"
              autoComplete="tel"
              editable={!disabled}
              accessibilityLabel={title || binding.label}
              cursorColor={colors.primary}
              selectionColor={colors.primary}
              style={[styles.number, { color: colors.onSurface }]}
            />
          </>
        ) : null}
      </View>
      {isPicking ? (
        <SelectSheet
          heading="Choose a country"
          options={countryOptions()}
          chosen={country ? [country] : []}
          isSearchable
          onPick={(code) => {
            setIsPicking(false);
            const { nationalNumber } = isInternational(shown.nationalNumber) ? splitPhoneValue(binding.value) : shown;
            report(nationalNumber, String(code));
          }}
          onClose={() => setIsPicking(false)}
        />
      ) : null}
    </FieldFrame>
  );
}

const styles = StyleSheet.create({
  box: { flexDirection: 'row', alignItems: 'stretch', height: 48, borderWidth: 1, borderRadius: 6, overflow: 'hidden' },
  country: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    minWidth: 72,
    paddingHorizontal: 8,
    borderRightWidth: 1,
  },
  disabled: { opacity: 0.55 },
  number: { flex: 1, minWidth: 0, paddingLeft: 12, paddingRight: 4, fontSize: FIELD_TEXT_SIZE, ...NO_RING },
});
