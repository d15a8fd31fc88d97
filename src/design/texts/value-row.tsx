import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';
import { Amount } from './amount';

export interface ValueRowProps {
  label: string;
  value: string | number;
  /** How the value is computed: "2 × ₦1,500". */
  detail?: string;
  /** The sum of the rows above. */
  isTotal?: boolean;
  color?: string;
}

/** A row of a receipt, a report or a card: a label, and its value at the right edge. */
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
  /** Opens the details of the value. */
  onPress?: () => void;
  /** Hides the line below the row. */
  last?: boolean;
}

/** A `ValueRow` in a card of several, with a line below. */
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
  // An amount never breaks; it moves to its own line if needed. Only long texts break.
  value: { flexShrink: 0, maxWidth: '100%', marginLeft: 'auto', textAlign: 'right' },
  text: { maxWidth: '58%' },
  listed: { paddingVertical: 14 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth },
});
