import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { useTheme } from '@/design/theme/use-theme';

interface ChosenChipProps {
  label: string;
  textSize: number;
  onRemove?: () => void;
}

/** One of several chosen options, inside its field. A press on its text goes to the field. */
export function ChosenChip({ label, textSize, onRemove }: ChosenChipProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.chip, { backgroundColor: colors.secondaryContainer }]}>
      <Text
        variant="labelLarge"
        maxFontSizeMultiplier={1.4}
        style={{ color: colors.onSecondaryContainer, fontSize: textSize }}
      >
        {label}
      </Text>
      {onRemove ? (
        <Touchable accessibilityLabel={`Remove ${label}`} onPress={onRemove} style={styles.remove}>
          <Icon source="close" size={16} color={colors.onSecondaryContainer} />
        </Touchable>
      ) : null}
    </View>
  );
}

const HEIGHT = 32;
const TOUCH = 44;

const styles = StyleSheet.create({
  chip: { height: HEIGHT, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 12, borderRadius: 8 },
  // Large enough for a finger, so it reaches beyond the chip on three sides.
  remove: {
    width: TOUCH,
    height: TOUCH,
    marginVertical: (HEIGHT - TOUCH) / 2,
    marginRight: -18,
    marginLeft: -4,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
