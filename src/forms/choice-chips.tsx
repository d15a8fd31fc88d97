import { StyleSheet, View } from 'react-native';
import { Chip, type ChipProps } from '@/design/chip';

interface ChoiceChipsProps<Value> extends Pick<ChipProps, 'mode' | 'variant'> {
  options: readonly { value: Value; label: string }[];
  value?: Value;
  onChange: (value: Value) => void;
}

/** One of a few choices, side by side. The variant is the colour of the chosen one. */
export function ChoiceChips<Value extends string | number>(props: ChoiceChipsProps<Value>) {
  const { options, value: chosen, onChange, mode, variant = 'primary' } = props;
  return (
    <View style={styles.row}>
      {options.map(({ value, label }) => {
        const selected = value === chosen;
        return (
          <Chip
            key={value}
            size="lg"
            mode={mode}
            variant={selected ? variant : 'default'}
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
