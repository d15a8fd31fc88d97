import { NavigationContext } from 'expo-router/react-navigation';
import { type RefObject, useContext, useEffect, useRef, useState } from 'react';
import { Dimensions, Keyboard, type KeyboardMetrics, StyleSheet, View, type ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { calculateKeyboardOverlap } from './keyboard-overlap';

const TAB_BAR_OFFSET = 48;

function useKeyboardMargin(view: RefObject<View | null>, offset: number, keyboardMayBeUp: boolean): number {
  const [margin, setMargin] = useState(0);
  const navigation = useContext(NavigationContext);

  useEffect(() => {
    let frame: number | undefined;
    const cancel = () => {
      if (frame !== undefined) cancelAnimationFrame(frame);
      frame = undefined;
    };

    // The view is measured without its margin, so that has to go a frame earlier.
    const measure = (keyboard: KeyboardMetrics) => {
      cancel();
      // No page moves beneath the one that shows.
      if (navigation?.isFocused() === false) return;
      setMargin(0);
      frame = requestAnimationFrame(() => {
        frame = undefined;
        view.current?.measureInWindow((_left, top, _width, height) => {
          const screen = Dimensions.get('screen').height;
          const keyboardTop = keyboard.screenY > 0 ? keyboard.screenY : screen - keyboard.height;
          // Android leaves out the system's bar, which the keyboard covers as well.
          const keyboardHeight = Math.max(keyboard.height, screen - keyboardTop);
          setMargin(calculateKeyboardOverlap({ viewBottom: top + height, keyboardTop, keyboardHeight, offset }));
        });
      });
    };

    const shown = Keyboard.addListener('keyboardDidShow', (event) => measure(event.endCoordinates));
    const hidden = Keyboard.addListener('keyboardDidHide', () => {
      cancel();
      setMargin(0);
    });
    const current = keyboardMayBeUp ? Keyboard.metrics?.() : undefined;
    if (current) measure(current);

    return () => {
      cancel();
      shown.remove();
      hidden.remove();
    };
  }, [view, offset, keyboardMayBeUp, navigation]);

  return margin;
}

type KeyboardAwareViewProps = ViewProps & {
  /** The view ends above the tab bar, which the keyboard covers first. */
  offsetTab?: boolean;
  /** For a view that opens above a field in use: it starts clear of a keyboard that is already there. */
  keyboardMayBeUp?: boolean;
};

/** Fills its parent and ends where the on-screen keyboard begins. */
export function KeyboardAwareView(props: KeyboardAwareViewProps) {
  const { children, offsetTab, keyboardMayBeUp = false, style, ...rest } = props;
  const view = useRef<View>(null);
  const marginBottom = useKeyboardMargin(view, offsetTab ? TAB_BAR_OFFSET : 0, keyboardMayBeUp);
  const insets = useContext(SafeAreaInsetsContext);
  // The keyboard covers the system's bar: nothing above it has to keep clear of that.
  const insetsAbove = insets && marginBottom > 0 ? { ...insets, bottom: 0 } : insets;
  return (
    <View
      {...rest}
      ref={view}
      collapsable={false}
      pointerEvents="box-none"
      style={[styles.fill, { marginBottom }, style]}
    >
      <SafeAreaInsetsContext value={insetsAbove}>{children}</SafeAreaInsetsContext>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
