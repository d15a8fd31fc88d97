import { NavigationContext } from 'expo-router/react-navigation';
import { type RefObject, useContext, useEffect, useRef, useState } from 'react';
import { Dimensions, Keyboard, type KeyboardMetrics, StyleSheet, View, type ViewProps } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

type Frames = { viewBottom: number; keyboardTop: number; keyboardHeight: number; offset?: number };

/** The height that the keyboard covers of a view. `offset` is the height of what lies below the view. */
export function calculateKeyboardOverlap({ viewBottom, keyboardTop, keyboardHeight, offset = 0 }: Frames): number {
  if (![viewBottom, keyboardTop, keyboardHeight].every(Number.isFinite)) return 0;
  const covered = Math.min(Math.max(0, viewBottom - keyboardTop), Math.max(0, keyboardHeight));
  return Math.max(0, covered - Math.max(0, offset));
}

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

    // The view is measured without its margin, so the margin is removed one frame earlier.
    const measure = (keyboard: KeyboardMetrics) => {
      cancel();
      // Only the open page reacts.
      if (navigation?.isFocused() === false) return;
      setMargin(0);
      frame = requestAnimationFrame(() => {
        frame = undefined;
        view.current?.measureInWindow((_left, top, _width, height) => {
          const screen = Dimensions.get('screen').height;
          const keyboardTop = keyboard.screenY > 0 ? keyboard.screenY : screen - keyboard.height;
          // Android's keyboard height lacks the navigation bar, which the keyboard also covers.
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
  /** The tab bar is below the view. The keyboard covers the bar first. */
  offsetTab?: boolean;
  /** For a view that opens while the keyboard is there: it starts above the keyboard. */
  keyboardMayBeUp?: boolean;
};

/** Fills its parent, and ends where the keyboard begins. */
export function KeyboardAwareView(props: KeyboardAwareViewProps) {
  const { children, offsetTab, keyboardMayBeUp = false, style, ...rest } = props;
  const view = useRef<View>(null);
  const marginBottom = useKeyboardMargin(view, offsetTab ? TAB_BAR_OFFSET : 0, keyboardMayBeUp);
  const insets = useContext(SafeAreaInsetsContext);
  // The keyboard covers the navigation bar, so the content needs no inset for it.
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
