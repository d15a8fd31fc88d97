import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { useTheme } from '@/design/theme/use-theme';

interface InviteStepIndicatorProps<Step extends string> {
  steps: readonly Step[];
  current: Step;
}

/** The progress bar of a form with several steps. */
export function InviteStepIndicator<Step extends string>({ steps, current }: InviteStepIndicatorProps<Step>) {
  const { colors } = useTheme();
  const reached = steps.indexOf(current);
  return (
    <View
      accessible
      accessibilityLabel={`Step ${reached + 1} of ${steps.length}: ${capitalizeStr(current)}`}
      style={styles.row}
    >
      {steps.map((step, index) => (
        <View key={step} style={styles.step}>
          <View style={[styles.bar, { backgroundColor: index <= reached ? colors.primary : colors.outlineVariant }]} />
          <Text
            variant="labelSmall"
            // Larger letters don't fit into a third of a small screen.
            maxFontSizeMultiplier={1.15}
            style={[styles.name, { color: step === current ? colors.primary : colors.onSurfaceVariant }]}
          >
            {capitalizeStr(step)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  step: { flex: 1, gap: 4 },
  bar: { height: 4, borderRadius: 2 },
  name: { textAlign: 'center', letterSpacing: 0 },
});
