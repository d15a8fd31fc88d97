/*
 * Lays out a row with a block of texts that takes the free width and an optional control at its
 * right. The caller passes a ready element, or a label with a handler from which a text button is
 * built. Colours, the button's least height and its touch margin come from the theme.
 */
import type { ReactElement, ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { type GlyphName, GlyphOrElement } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

export interface AppSectionHeaderProps {
  title?: string;
  subtitle?: string;
  icon?: GlyphName | ReactElement;
  /** Replaces the text button at the right. */
  action?: ReactNode;
  /**
   * Needs `onAction` too: a label without a handler shows no button, and a truthy `action` wins
   * over both.
   */
  actionLabel?: string;
  onAction?: () => void;
  /**
   * Centres the texts and the action vertically, and sets the title in `labelLarge` instead of
   * `titleSmall`.
   */
  compact?: boolean;
  /**
   * Comes last in the row's styles, so it can override even the centring of `compact`.
   */
  style?: StyleProp<ViewStyle>;
  /**
   * Applied after the theme's text colour, so a colour given here wins.
   */
  titleStyle?: StyleProp<TextStyle>;
}

/** The heading of a section, with one action at the right. In capitals: `SectionTitle`. */
export function AppSectionHeader(props: AppSectionHeaderProps) {
  const { title, subtitle, icon, action, actionLabel, onAction, compact = false, style, titleStyle } = props;
  const { colors, kelvaro } = useTheme();
  return (
    <View style={[styles.row, compact && styles.compact, style]}>
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <GlyphOrElement icon={icon} size={18} color={colors.primary} />
          <Text
            variant={compact ? 'labelLarge' : 'titleSmall'}
            role="heading"
            numberOfLines={2}
            style={[styles.title, { color: colors.onSurface }, titleStyle]}
          >
            {title}
          </Text>
        </View>
        {subtitle ? (
          <Text variant="bodySmall" numberOfLines={2} style={{ color: colors.onSurfaceVariant }}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {action ||
        (actionLabel && onAction ? (
          <Touchable
            aria-label={actionLabel}
            onPress={onAction}
            hitSlop={kelvaro.a11y.hitSlop}
            style={[styles.action, { minHeight: kelvaro.a11y.minTouch }]}
          >
            <Text variant="labelMedium" style={{ color: colors.primary }}>
              {actionLabel}
            </Text>
          </Touchable>
        ) : null)}
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` lets a long title wrap within its own column instead of pushing the
 * action out of the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'flex-start', gap: 12 },
  compact: { alignItems: 'center' },
  texts: { flex: 1, minWidth: 0, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flexShrink: 1 },
  action: { justifyContent: 'center' },
});
