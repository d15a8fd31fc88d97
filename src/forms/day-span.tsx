/*
 * Lets the user limit a list to a span of days, by a chip for a common span or by two date fields
 * in a sheet. The caller holds the `DaySpan`, and each chip or field reports a whole new one.
 * Choosing a chip keeps the custom days, so they are still there when "custom" is chosen again.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { type DaySpan, QUICK_DATE } from '@/core/date-window';
import { capitalize } from '@/core/formats/text';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { Sheet } from '@/design/windows/sheet';
import { ChoiceChips } from './choice-chips';
import { DateField } from './date-field';

interface DaySpanProps {
  value: DaySpan;
  /** Called at each change: there is no button that confirms. */
  onChange: (value: DaySpan) => void;
}

/** Narrows a list to some days: the common spans as chips, or a first and a last day. */
export const DaySpanChoice = ({ value, onChange }: DaySpanProps) => (
  <>
    <ChoiceChips
      inOneRow
      options={QUICK_DATE.map((date) => ({ value: date, label: capitalize(date) }))}
      value={value.date}
      onChange={(date) => onChange({ ...value, date })}
    />
    <CustomDays value={value} onChange={onChange} hint="Pick custom date range" title="Select custom date range" />
  </>
);

/** The first and the last day, where "custom" is chosen. */
export function CustomDays({ value, onChange, hint, title }: DaySpanProps & { hint: string; title: string }) {
  const { date, from, to } = value;
  // Stays above the early return, because hooks must run in the same order at each render.
  const dialog = useBoolean();
  // For the other spans, `from` and `to` may still hold days, but they aren't shown.
  if (date !== 'custom') return null;
  // The line shows the days only when both are set; with just one, the hint remains. Done merely
  // closes the sheet, since each edit has already gone to `onChange`. Each field passes the other
  // day along unchanged, so editing one end doesn't drop the other.
  return (
    <View style={styles.line}>
      <Text variant="bodyMedium" style={styles.fill}>
        {from && to ? `${from} -> ${to}` : hint}
      </Text>
      <AppButton size="sm" mode="outlined" onPress={dialog.onTrue}>
        Pick dates
      </AppButton>
      <Sheet
        visible={Boolean(dialog.value)}
        onClose={dialog.onFalse}
        title={title}
        action={{ label: 'Done', onPress: dialog.onFalse }}
      >
        <DateField label="Start date" value={from} onChangeText={(day) => onChange({ date, from: day, to })} />
        <DateField label="End date" value={to} onChangeText={(day) => onChange({ date, from, to: day })} />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1 },
});
