/*
 * Draws the top row of a window: an optional icon, the title, an optional refresh button and a
 * close button. The title takes its id from `DialogTitleId`, the id that the surrounding window
 * names in `aria-labelledby`, so screen readers announce the window by this text. The row keeps no
 * state: a press only calls the caller's handler, and the caller decides whether the window goes.
 */
import { use } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { CloseButton } from '@/design/buttons/close-button';
import { IconButton } from '@/design/buttons/icon-button';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { DialogTitleId } from './dialog-title';

type ModalHeaderProps = {
  title: string;
  onClose: () => void;
  icon?: GlyphName;
  /** Reloads the content of the window. */
  onRefresh?: () => void;
};

export function ModalHeader({ title, onClose, icon, onRefresh }: ModalHeaderProps) {
  // Outside a provider `DialogTitleId` is undefined, and the title then simply has no id.
  const { colors } = useTheme();
  return (
    <View style={[styles.row, { borderColor: colors.outlineVariant }]}>
      <View style={styles.heading}>
        {icon ? <Glyph name={icon} size={24} color={colors.primary} /> : null}
        <Text
          id={use(DialogTitleId)}
          variant="titleMedium"
          accessibilityRole="header"
          style={[styles.title, { color: colors.onSurface }]}
        >
          {title}
        </Text>
      </View>
      {onRefresh ? (
        <IconButton
          icon="refresh"
          accessibilityLabel="Refresh"
          iconColor={colors.onSurfaceVariant}
          onPress={onRefresh}
          style={styles.refresh}
        />
      ) : null}
      <CloseButton onPress={() => onClose()} />
    </View>
  );
}

/**
 * The margin of -7 above and below takes 14 points off the refresh button in the layout, so its 44
 * points count as 30 in the row's height.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    padding: 16,
    gap: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  heading: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 16 },
  // A touch area of 44 points that doesn't make the header higher.
  refresh: { marginVertical: -7 },
  title: { fontSize: 18, flexShrink: 1 },
});
