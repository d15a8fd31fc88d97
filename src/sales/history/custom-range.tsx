import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/button';
import { Sheet } from '@/design/sheet';
import { useBoolean } from '@/design/use-boolean';
import { DateField } from '@/forms/date-field';

interface CustomRangeProps {
  from: string;
  to: string;
  onChange: (range: { from: string } | { to: string }) => void;
}

/** The first and the last day of the history. It follows each key, so there is nothing to confirm. */
export function CustomRange({ from, to, onChange }: CustomRangeProps) {
  const dialog = useBoolean();
  return (
    <View style={styles.line}>
      <Text variant="bodyMedium" style={styles.fill}>
        {from && to ? `${from} -> ${to}` : 'Select custom range'}
      </Text>
      <AppButton size="sm" mode="outlined" onPress={dialog.onTrue}>
        Pick dates
      </AppButton>
      <Sheet
        visible={Boolean(dialog.value)}
        onClose={dialog.onFalse}
        title="Custom date range"
        action={{ label: 'Done', onPress: dialog.onFalse }}
      >
        <DateField label="Start date" value={from} onChangeText={(day) => onChange({ from: day })} />
        <DateField label="End date" value={to} onChangeText={(day) => onChange({ to: day })} />
      </Sheet>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1 },
});
