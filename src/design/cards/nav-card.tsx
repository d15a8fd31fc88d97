import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { KELVARO_TOKENS } from '@/design/theme/tokens';
import { useTheme } from '@/design/theme/use-theme';
import { PressableSurface } from './pressable-surface';

interface NavCardProps {
  title: string;
  description: string;
  icon: GlyphName;
  onPress: () => void;
  /** Replaces the chevron. */
  trailing?: ReactNode;
}

/** A row that opens a page and describes it. */
export function NavCard({ title, description, icon, onPress, trailing }: NavCardProps) {
  const { colors } = useTheme();
  return (
    <PressableSurface onPress={onPress}>
      <View style={styles.row}>
        <View style={[styles.icon, { backgroundColor: colors.primaryContainer }]}>
          <Glyph name={icon} size={20} color={colors.onPrimaryContainer} />
        </View>
        <View style={styles.fill}>
          <Text variant="titleSmall">{title}</Text>
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {description}
          </Text>
        </View>
        {trailing ?? <Glyph name="chevron-right" size={20} color={colors.onSurfaceVariant} />}
      </View>
    </PressableSurface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1, minWidth: 0 },
  icon: { padding: 10, borderRadius: KELVARO_TOKENS.radius.icon },
});
