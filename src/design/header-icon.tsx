import type { ReactElement } from 'react';
import { Platform, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CountBadge } from './count-badge';
import { Glyph, type GlyphName } from './glyph';
import { useTheme } from './theme/use-theme';

interface HeaderIconProps {
  icon: GlyphName;
  /** What a screen reader says. */
  label: string;
  /** Six digits: a pale shade of it lies behind the glyph while the button is pressed. */
  color?: string;
  /** Text on the kit's round badge, or a badge of the caller's own. */
  badge?: string | number | ReactElement;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
}

const GLYPH_SIZE = 22;

/**
 * A button of a page's header. Every page draws several of them before it shows, so it is made of little: the kit's
 * icon buttons draw four times as much.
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
          // Android shows its ripple.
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
  // As large as a finger, in little more room than the glyph takes.
  place: { marginHorizontal: -2 },
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    // Inside the round button, where nothing cuts the keyboard's focus ring.
    outlineOffset: -2,
  },
  badge: { position: 'absolute', top: 3, right: 3, fontSize: 10, fontWeight: '600', pointerEvents: 'none' },
  // Further out, so that the glyph can be seen.
  longBadge: { right: -4 },
});
