import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Chip } from '@/design/texts/chip';

interface ChoiceChipsProps<Value> {
  options: readonly { value: Value; label: string }[];
  value?: Value;
  onChange: (value: Value) => void;
  /** For many choices: one row that scrolls sideways. */
  inOneRow?: boolean;
}

/** One of a few choices, side by side. */
export function ChoiceChips<Value extends string | number>(props: ChoiceChipsProps<Value>) {
  const { options, value: chosen, onChange, inOneRow = false } = props;
  const strip = useRef<ScrollView>(null);
  const chips = options.map(({ value, label }) => {
    const selected = value === chosen;
    const chip = (
      <Chip
        key={value}
        size="lg"
        variant={selected ? 'primary' : 'default'}
        selected={selected}
        onPress={() => onChange(value)}
      >
        {label}
      </Chip>
    );
    if (!inOneRow) return chip;
    return (
      <StripEntry
        key={value}
        onFirstLayout={(x) => {
          if (selected) strip.current?.scrollTo({ x: x - PEEK, animated: false });
        }}
      >
        {chip}
      </StripEntry>
    );
  });
  if (!inOneRow) return <View style={styles.row}>{chips}</View>;
  return (
    <ScrollView
      ref={strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.strip}
      contentContainerStyle={styles.stripRow}
    >
      {chips}
    </ScrollView>
  );
}

/** How much of the chip before the chosen one stays in view. */
const PEEK = 48;

type StripEntryProps = { onFirstLayout: (x: number) => void; children: ReactNode };

/** Tells its place once, for the strip to scroll to the chosen chip when it opens. */
function StripEntry({ onFirstLayout, children }: StripEntryProps) {
  const isNew = useRef(true);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => {
        if (isNew.current) onFirstLayout(layout.x);
        isNew.current = false;
      }}
      style={styles.entry}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // The padding of `stripRow` makes room for a finger, and these margins take it back from the layout.
  strip: { flexGrow: 0, marginVertical: -8, marginHorizontal: -16 },
  stripRow: { gap: 8, paddingVertical: 8, paddingHorizontal: 16 },
  // In a row, all chips get the height of the highest. The chosen one has no border and would be lower.
  entry: { flexDirection: 'row' },
});
