/*
 * A text field for a day with a calendar behind its icon. Typing and picking both end in
 * `onChangeText`, so the caller sees one string, which may be incomplete while it is being typed.
 * The limits go to the calendar alone and don't restrict typed text.
 */
import { useState } from 'react';
import { TextInput as KitInput } from 'react-native-paper';
import { typedDay } from '@/core/formats/calendar-day';
import { DatePicker, type DayLimits } from './date-picker';
import { TextField, type TextFieldProps } from './text-field';

/**
 * Ten characters. Anything typed beyond them is dropped.
 */
const DAY_LENGTH = 'YYYY-MM-DD'.length;

type DateFieldProps = Omit<TextFieldProps, 'right'> & DayLimits;

/** A day, typed or picked from a calendar: `<DateField {...f.day('due_date', { label: 'Due date' })} />`. */
export function DateField({ value = '', onChangeText, earliest, latest, ...field }: DateFieldProps) {
  const [isPicking, setIsPicking] = useState(false);
  // A field that can't be edited loses its calendar button too, or its value could still be
  // changed from there.
  const isFixed = field.disabled || field.editable === false;
  return (
    <>
      <TextField
        placeholder="YYYY-MM-DD"
        keyboardType="number-pad"
        {...field}
        value={value}
        // Cut here and not by `maxLength`, which would count the blanks around a pasted day.
        onChangeText={(text) => onChangeText?.(typedDay(text.trim()).slice(0, DAY_LENGTH))}
        right={
          isFixed ? undefined : (
            <KitInput.Icon
              icon="calendar-outline"
              accessibilityLabel="Pick a date"
              forceTextInputFocus={false}
              onPress={() => setIsPicking(true)}
            />
          )
        }
      />
      <DatePicker
        visible={isPicking}
        onClose={() => setIsPicking(false)}
        title={field.title || field.label}
        value={value}
        earliest={earliest}
        latest={latest}
        onPick={(day) => onChangeText?.(day)}
      />
    </>
  );
}
