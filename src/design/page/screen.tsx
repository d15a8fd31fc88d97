/*
 * Provides two page bodies, a fixed one and a scrolling one, which share the theme's background,
 * optional padding and an optional keyboard frame. Both merge their defaults with the caller's
 * styles, and later styles win. The scrolling one also reports its position through `tellScroll`.
 */
import type { ReactElement, Ref } from 'react';
import {
  KeyboardAvoidingView,
  ScrollView,
  type ScrollViewProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewProps,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { tellScroll } from './scroll-place';

/**
 * Switching `enabled` on a mounted screen changes the parent element, so React mounts the content
 * anew and its state is lost.
 */
function KeyboardFrame({ enabled, children }: { enabled: boolean; children: ReactElement }) {
  return enabled ? <KeyboardAvoidingView style={styles.fill}>{children}</KeyboardAvoidingView> : children;
}

/** Merges styles into one. In a browser, a general `padding` would otherwise win over the side that a caller sets. */
const merged = (parts: StyleProp<ViewStyle>) => StyleSheet.flatten(parts);

interface AppScreenProps extends ViewProps {
  padded?: boolean;
  /** Space between the children. */
  gap?: number;
  keyboardAvoiding?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/** A screen that fills its parent and doesn't scroll. */
export function AppScreen(props: AppScreenProps) {
  const { padded = false, gap, keyboardAvoiding = false, contentStyle, style, ...rest } = props;
  const { colors, kelvaro } = useTheme();
  // Without `gap` the children touch, unlike in `AppScrollScreen`, which falls back to a spacing
  // of the theme.
  const frame = { backgroundColor: colors.background, padding: padded ? kelvaro.spacing[4] : 0, gap };
  return (
    <KeyboardFrame enabled={keyboardAvoiding}>
      <View style={merged([styles.fill, frame, contentStyle, style])} {...rest} />
    </KeyboardFrame>
  );
}

interface AppScrollScreenProps extends ScrollViewProps {
  ref?: Ref<ScrollView>;
  padded?: boolean;
  /** Space between the children. */
  gap?: number;
  keyboardAvoiding?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/** The scrolling content of a screen. */
export function AppScrollScreen(props: AppScrollScreenProps) {
  const { padded = true, gap, keyboardAvoiding = false, contentStyle, contentContainerStyle, style, ...rest } = props;
  const { colors, kelvaro } = useTheme();
  // `paddingBottom` wins over `padding` at the lower edge, so the room there remains even when
  // `padded` is false.
  const content = {
    padding: padded ? kelvaro.spacing[4] : 0,
    paddingBottom: kelvaro.size.floatingRoom,
    gap: gap ?? kelvaro.spacing[4],
  };
  // The remaining props come last and replace the defaults. A caller's own `onScroll` has to call
  // `tellScroll` itself, or the listeners hear nothing from this page.
  return (
    <KeyboardFrame enabled={keyboardAvoiding}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        onScroll={tellScroll}
        scrollEventThrottle={16}
        style={[styles.fill, { backgroundColor: colors.background }, style]}
        contentContainerStyle={merged([content, contentStyle, contentContainerStyle])}
        {...rest}
      />
    </KeyboardFrame>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
