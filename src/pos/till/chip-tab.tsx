import { ScrollView, StyleSheet } from 'react-native';
import { Chip } from '@/design/chip';

interface ChipTabProps<Value extends string> {
  options?: readonly { label: string; value: Value }[];
  selected?: Value;
  onSelect: (value: Value) => void;
}

/** One of a few choices, in a row that scrolls sideways where it is too long. */
export function ChipTab<Value extends string>({ options = [], selected, onSelect }: ChipTabProps<Value>) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroller}
      contentContainerStyle={styles.chips}
    >
      {options.map(({ label, value }) => (
        <Chip key={value} size="lg" selected={value === selected} onPress={() => onSelect(value)}>
          {label}
        </Chip>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  scroller: { flexGrow: 0 },
  chips: { gap: 8 },
});
