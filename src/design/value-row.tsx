import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Amount } from './amount';
import { useTheme } from './theme/use-theme';
import { Touchable } from './touchable';

export interface ValueRowProps {
  label: string;
  value: string | number;
  /** How the value comes about: "2 × ₦1,500". */
  detail?: string;
  /** What the rows above it add up to. */
  isTotal?: boolean;
  color?: string;
}

/** One line of a receipt, a report or a card of facts: what it is, and how much of it at the right edge. */
export function ValueRow({ label, value, detail, isTotal = false, color }: ValueRowProps) {
  const { colors } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  const hasRoom = width >= 360 * fontScale;
  return (
    <View style={styles.row}>
      <View style={[styles.label, { flexBasis: 90 * fontScale }]}>
        <Text variant={isTotal ? 'titleMedium' : 'bodyMedium'}>{label}</Text>
        {detail ? (
          <Amount variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {detail}
          </Amount>
        ) : null}
      </View>
      <Amount
        variant={isTotal ? 'titleMedium' : 'titleSmall'}
        style={[styles.value, hasRoom && /\s/.test(String(value)) && styles.text, color ? { color } : null]}
      >
        {value}
      </Amount>
    </View>
  );
}

interface ListedValueProps extends ValueRowProps {
  /** Opens what is behind the value. */
  onPress?: () => void;
  /** No line under the row. */
  last?: boolean;
}

/** The same as one row of a card. */
export function ListedValue({ onPress, last = false, ...row }: ListedValueProps) {
  const { colors } = useTheme();
  const style = [styles.listed, !last && styles.line, { borderColor: colors.outlineVariant }];
  return onPress ? (
    <Touchable bleed={16} onPress={onPress} style={style}>
      <ValueRow color={colors.primary} {...row} />
    </Touchable>
  ) : (
    <View style={style}>
      <ValueRow {...row} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
  label: { flexGrow: 1, flexShrink: 1 },
  // An amount stays whole, if need be on a line of its own; only a long text breaks.
  value: { flexShrink: 0, maxWidth: '100%', marginLeft: 'auto', textAlign: 'right' },
  text: { maxWidth: '58%' },
  listed: { paddingVertical: 14 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
});
