/*
 * Draws the header of a page: an optional back button, a title with an optional subtitle, and any
 * element at the right. Sizes and spacing come from the theme, and fixed layout rules from the
 * style sheet. Navigation is left to the caller through `onBack`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text } from 'react-native-paper';
import { Touchable } from '@/design/buttons/touchable';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

interface AppScreenHeaderProps {
  title?: string;
  subtitle?: string;
  /**
   * Without this function the back button is not drawn.
   */
  onBack?: () => void;
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

export function AppScreenHeader({ title, subtitle, onBack, right, style }: AppScreenHeaderProps) {
  const { colors, kelvaro } = useTheme();
  // A minimum height, not a fixed one, so a subtitle of two lines can make the header taller. The
  // caller's `style` comes after this and can override it.
  const row = {
    minHeight: kelvaro.size.appBar,
    paddingTop: kelvaro.spacing[3],
    paddingHorizontal: kelvaro.spacing[4],
    gap: kelvaro.spacing[2],
    borderColor: colors.outlineVariant,
  };
  // The touch area stays large enough although the icon is only 24 wide.
  const back = { minWidth: kelvaro.a11y.minTouch, minHeight: kelvaro.a11y.minTouch };
  return (
    <View style={[styles.header, row, style]}>
      {onBack ? (
        <Touchable aria-label="Go back" onPress={onBack} hitSlop={kelvaro.a11y.hitSlop} style={[styles.back, back]}>
          <Glyph name="arrow-left" size={24} color={colors.onSurface} />
        </Touchable>
      ) : null}
      <View style={styles.titles}>
        <Text variant="titleLarge" role="heading" numberOfLines={1} style={{ color: colors.onSurface }}>
          {title}
        </Text>
        {subtitle ? (
          <Text variant="bodySmall" numberOfLines={2} style={{ color: colors.onSurfaceVariant }}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {right}
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` makes a long title shorten instead of pushing the right element
 * out.
 */
const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', borderBottomWidth: StyleSheet.hairlineWidth },
  back: { alignItems: 'center', justifyContent: 'center', borderRadius: 22, overflow: 'hidden' },
  titles: { flex: 1, minWidth: 0 },
});
