import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph, type GlyphName, IonGlyph } from './glyph';
import { useTheme } from './theme/use-theme';

export type ModalHeaderProps = { title: string; onClose: () => void; icon?: GlyphName };

export function ModalHeader({ title, onClose, icon }: ModalHeaderProps) {
  const { colors, kelvaro } = useTheme();
  return (
    <View style={styles.row}>
      <View style={styles.heading}>
        {icon ? <Glyph name={icon} size={24} color={colors.primary} /> : null}
        <Text variant="titleMedium" accessibilityRole="header" style={[styles.title, { color: colors.onSurface }]}>
          {title}
        </Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Close"
        hitSlop={(kelvaro.a11y.minTouch - CLOSE_SIZE) / 2}
        onPress={() => onClose()}
        style={[styles.close, { borderRadius: kelvaro.radius.chip, backgroundColor: colors.elevation.level1 }]}
      >
        <IonGlyph name="close" size={18} color={colors.error} />
      </Pressable>
    </View>
  );
}

const CLOSE_SIZE = 30;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', padding: 16, gap: 16 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 16, flexShrink: 1 },
  title: { fontSize: 18, flexShrink: 1 },
  close: { width: CLOSE_SIZE, height: CLOSE_SIZE, alignItems: 'center', justifyContent: 'center' },
});
