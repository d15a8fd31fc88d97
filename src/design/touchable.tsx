import { createContext, use } from 'react';
import { Platform, Pressable, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { TakesInput } from './takes-input';

interface TouchableProps extends Omit<PressableProps, 'style' | 'android_ripple'> {
  style?: StyleProp<ViewStyle>;
  /** How far the tint reaches beyond both sides, into the padding of a card around it. */
  bleed?: number;
}

/** Whether what is drawn here belongs to something that is pressed as a whole. */
export const IsWithinTouchable = createContext(false);

/** A pressable area that answers a finger with a ripple, a mouse and a key with a tint. */
export function Touchable({ style, bleed = 0, ...given }: TouchableProps) {
  const takesInput = use(TakesInput);
  const rest = takesInput ? given : { ...given, disabled: true };
  const tint = useTheme().dark ? 'rgba(255,255,255,0.08)' : 'rgba(0,0,0,0.06)';
  if (Platform.OS !== 'web') {
    return (
      <IsWithinTouchable value>
        <Pressable role="button" android_ripple={{ color: tint, foreground: true }} style={style} {...rest} />
      </IsWithinTouchable>
    );
  }
  // Shadows lie over any background and move nothing.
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
  // Inside the area, or a card that clips its content would cut the keyboard's focus ring.
  ring: { outlineOffset: -2 },
});
