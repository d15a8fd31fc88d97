/*
 * Draws an optional heading in capitals over a bordered box, with a label and value row for each
 * item that isn't hidden.
 */
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { ValueRow } from '@/design/texts/value-row';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';

export interface SimpleInfoItem {
  /**
   * Also the row's React key, so the titles within one list have to differ.
   */
  title: string;
  value: string;
  /** Hides the row. */
  hideUI?: boolean;
}

interface SimpleInfoListProps {
  title?: string;
  /**
   * Without items, or with all of them hidden, the box is still drawn with its border and padding.
   */
  items?: SimpleInfoItem[];
  /**
   * Puts 12 instead of 16 between the rows. The padding of the box stays 16.
   */
  dense?: boolean;
}

/** A box of `ValueRow`s, with a title. */
export function SimpleInfoList({ title, items = [], dense = false }: SimpleInfoListProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.column}>
      {title ? (
        <Text variant="labelLarge" role="heading" style={[styles.capitals, { color: colors.primary }]}>
          {title}
        </Text>
      ) : null}
      <View style={[styles.box, { borderColor: colors.outlineVariant, gap: dense ? 12 : 16 }]}>
        {items.map((item) =>
          item.hideUI ? null : <ValueRow key={item.title} label={item.title} value={item.value} />,
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8 },
  capitals: { textTransform: 'uppercase' },
  box: { padding: 16, borderRadius: KELVARO_TOKENS.radius.card, borderWidth: 1 },
});
