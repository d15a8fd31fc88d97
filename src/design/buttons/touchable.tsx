import { createContext, use } from 'react';
import { Platform, Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { InputEnabled } from './input-enabled';

interface TouchableProps extends Omit<PressableProps, 'style' | 'android_ripple'> {
  style?: StyleProp<ViewStyle>;
  /** How far the tint is wider than the area, to fill the padding of a card. */
  bleed?: number;
}

/** Whether this element is inside one that can be pressed. */
export const IsWithinTouchable = createContext(false);

/** A pressable area. It shows a ripple for a finger, and a tint for a mouse or a key. */
export function Touchable({ style, bleed = 0, ...given }: TouchableProps) {
  const isInputEnabled = use(InputEnabled);
  const rest = isInputEnabled ? given : { ...given, disabled: true };
  const tint = useTheme().dark ? 'rgba(255,255,255,0.08)' : 'rgba(0,0,0,0.06)';
  if (Platform.OS !== 'web') {
    return (
      <IsWithinTouchable value>
        <Pressable role="button" android_ripple={{ color: tint, foreground: true }} style={style} {...rest} />
      </IsWithinTouchable>
    );
  }
  // Shadows work on any background and don't change the layout.
  const tinted = { boxShadow: `inset 0 0 0 999px ${tint}, -${bleed}px 0 0 ${tint}, ${bleed}px 0 0 ${tint}` };
  return (
    <IsWithinTouchable value>
      <Pressable
        role="button"
        style={(state) => [
          styles.ring,
          style,
          (state.pressed || (state as { hovered?: boolean }).hovered) && !rest.disabled && tinted,
        ]}
        {...rest}
      />
    </IsWithinTouchable>
  );
}

const styles = StyleSheet.create({
  // Inside the area, since a card would cut off the browser's focus ring.
  ring: { outlineOffset: -2 },
});
