import { StyleSheet, View } from 'react-native';
import { Chip } from '@/design/chip';

interface ChoiceChipsProps<Value extends string> {
  options: { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
}

/** One of a few choices, side by side. */
export function ChoiceChips<Value extends string>({ options, value: chosen, onChange }: ChoiceChipsProps<Value>) {
  return (
    <View style={styles.row}>
      {options.map(({ value, label }) => {
        const selected = value === chosen;
        return (
          <Chip
            key={value}
            size="lg"
            mode="flat"
            variant={selected ? 'secondary' : 'default'}
            selected={selected}
            onPress={() => onChange(value)}
          >
            {label}
          </Chip>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
