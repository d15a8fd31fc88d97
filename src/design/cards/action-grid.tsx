import type { ReactElement } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import type { SemanticTone } from '@/design/theme/tokens';
import { getSemanticToneColors } from '@/design/theme/tones';
import { useTheme } from '@/design/theme/use-theme';

export interface ActionTileItem {
  /** Unique within the grid. */
  key: string;
  label: string;
  description?: string;
  icon: GlyphName | ReactElement;
  tone?: SemanticTone;
  onPress?: () => void;
  disabled?: boolean;
}

function ActionTile({ label, description, icon, tone, onPress, disabled = false }: Omit<ActionTileItem, 'key'>) {
  const { colors, kelvaro } = useTheme();
  const toneColor = getSemanticToneColors(colors, tone || 'primary').color;
  const look = {
    backgroundColor: colors.surface,
    borderColor: colors.outlineVariant,
    borderRadius: kelvaro.radius.card,
  };
  return (
    <Touchable onPress={onPress} disabled={disabled} style={[styles.tile, look, disabled && styles.disabled]}>
      <View style={[styles.iconBox, { borderRadius: kelvaro.radius.icon, backgroundColor: `${toneColor}14` }]}>
        <GlyphOrElement icon={icon} size={22} color={toneColor} />
      </View>
      <Text variant="labelMedium" numberOfLines={1} style={[styles.centred, { color: colors.onSurface }]}>
        {label}
      </Text>
      {description ? (
        <Text variant="bodySmall" numberOfLines={2} style={[styles.centred, { color: colors.onSurfaceVariant }]}>
          {description}
        </Text>
      ) : null}
    </Touchable>
  );
}

interface ActionTileGridProps {
  items: ActionTileItem[];
  columns?: number;
  style?: StyleProp<ViewStyle>;
}

/** Shortcuts as tiles in equal columns. */
export function ActionTileGrid({ items, columns = 4, style }: ActionTileGridProps) {
  return (
    <View style={[styles.grid, style]}>
      {items.map(({ key, ...tile }) => (
        <View key={key} style={[styles.cell, { width: `${100 / columns}%` }]}>
          <ActionTile {...tile} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // The cells have a padding; the negative margin aligns the outer ones with the content above and below.
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 8, marginHorizontal: -4 },
  cell: { paddingHorizontal: 4 },
  tile: {
    flexGrow: 1,
    alignItems: 'center',
    gap: 8,
    minHeight: 86,
    paddingVertical: 12,
    paddingHorizontal: 4,
    borderWidth: StyleSheet.hairlineWidth,
    overflow: 'hidden',
  },
  disabled: { opacity: 0.5 },
  iconBox: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
});
