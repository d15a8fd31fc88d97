import { Pressable, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

interface MenuItemProps {
  title?: string;
  icon?: GlyphName;
  selected?: boolean;
  onPress?: () => void;
  disabled?: boolean;
}

export function MenuItem({ title, icon, selected = false, onPress, disabled = false }: MenuItemProps) {
  const { colors } = useTheme();
  return (
    <Pressable
      role="menuitem"
      aria-selected={selected}
      disabled={disabled}
      onPress={onPress}
      style={(state) => [
        styles.item,
        (state.pressed || (state as { hovered?: boolean }).hovered) && { backgroundColor: colors.surfaceVariant },
        disabled && styles.disabled,
      ]}
    >
      {icon ? <Glyph name={icon} size={20} color={colors.onSurfaceVariant} /> : null}
      <Text
        variant="bodyMedium"
        style={[styles.title, { color: disabled ? colors.onSurfaceVariant : colors.onSurface }]}
      >
        {title}
      </Text>
      {selected ? (
        <Text variant="bodyMedium" aria-hidden>
          ✓
        </Text>
      ) : null}
    </Pressable>
  );
}

export function MenuSectionLabel({ title }: { title: string }) {
  const { colors } = useTheme();
  return (
    <Text variant="labelSmall" style={[styles.section, { color: colors.onSurfaceVariant }]}>
      {title}
    </Text>
  );
}

export function MenuDivider() {
  const { colors } = useTheme();
  return <View style={[styles.divider, { backgroundColor: colors.outlineVariant }]} />;
}

const styles = StyleSheet.create({
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 44,
    paddingHorizontal: 16,
    outlineOffset: -2,
  },
  disabled: { opacity: 0.5 },
  title: { flex: 1, lineHeight: 18 },
  section: {
    paddingHorizontal: 16,
    paddingTop: 10,
    paddingBottom: 6,
    fontWeight: '700',
    textTransform: 'uppercase',
  },
  divider: { height: StyleSheet.hairlineWidth, marginVertical: 4 },
});
