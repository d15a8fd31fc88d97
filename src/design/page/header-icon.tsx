import type { ReactElement } from 'react';
import { Platform, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { CountBadge } from '@/design/texts/count-badge';
import { useTheme } from '@/design/theme/use-theme';

interface HeaderIconProps {
  icon: GlyphName;
  /** The label for screen readers. */
  label: string;
  /** Six hexadecimal digits. A pale shade of the colour shows behind the icon while it is pressed. */
  color?: string;
  /** The text of a round badge, or an element that replaces the badge. */
  badge?: string | number | ReactElement;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

const GLYPH_SIZE = 22;

/**
 * A button in a page header. Each page renders several of them first, so it consists of few elements: the icon button
 * of React Native Paper has four times as many.
 */
export function HeaderIcon({ icon, label, color, badge, onPress, style }: HeaderIconProps) {
  const { colors } = useTheme();
  const tint = color ?? colors.onSurfaceVariant;
  return (
    <View style={[styles.place, style]}>
      <Pressable
        role="button"
        aria-label={label}
        hitSlop={4}
        onPress={() => onPress()}
        android_ripple={{ color: `${tint}33`, borderless: true, radius: 22 }}
        style={(state) => [
          styles.button,
          (state as { hovered?: boolean }).hovered && { backgroundColor: `${tint}14` },
          // Android shows its ripple instead.
          state.pressed && Platform.OS !== 'android' && { backgroundColor: `${tint}33` },
        ]}
      >
        <Glyph name={icon} size={GLYPH_SIZE} color={tint} />
      </Pressable>
      {typeof badge === 'object' ? badge : null}
      {badge && typeof badge !== 'object' ? (
        <CountBadge style={[styles.badge, String(badge).length > 2 && styles.longBadge]}>{badge}</CountBadge>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  // A touch area of 44 points in little more space than the icon needs.
  place: { marginHorizontal: -2 },
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    // Inside the round button, where nothing cuts off the browser's focus ring.
    outlineOffset: -2,
  },
  badge: { position: 'absolute', top: 3, right: 3, fontSize: 10, fontWeight: '600', pointerEvents: 'none' },
  // Further out, so that the icon stays visible.
  longBadge: { right: -4 },
});
