import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { ValueRow } from './value-row';

/** A `ValueRow` whose value can also be an element, such as a `StatusChip`. */
export const KeyValueRow = ({ label, value }: { label: string; value: ReactNode }) =>
  typeof value === 'string' || typeof value === 'number' ? (
    <ValueRow label={label} value={value} />
  ) : (
    <View style={styles.row}>
      <Text variant="bodyMedium">{label}</Text>
      {value}
    </View>
  );

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
});
