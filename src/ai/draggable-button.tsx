import { usePathname } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { Animated, type GestureResponderEvent, StyleSheet, type ViewStyle } from 'react-native';
import { Touchable } from '@/design/buttons/touchable';
import { followScroll } from '@/design/page/scroll-place';
import { Glyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';

const SIZE = 56;
const MARGIN = 12;
const DRAG_SLOP = 8;
const SNAP_DELAY_MS = 450;
const SPRING = { damping: 18, stiffness: 180, mass: 0.8 };

type DraggableButtonProps = {
  area: { width: number; height: number };
  /** The height of the page's own buttons at the end of the area. */
  footerHeight: number;
  label?: string;
  /** A hidden button keeps its place. */
  isHidden: boolean;
  onPress: () => void;
};

/** A value that moves to 1 while the user scrolls down, and back to 0 when they scroll up or open a page. */
function useScrollingDown() {
  const { animation } = useTheme();
  const pathname = usePathname();
  const [progress] = useState(() => new Animated.Value(0));
  const duration = 200 * animation.scale;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is the occasion
  useEffect(() => {
    let isDown = false;
    const animate = (next: boolean) => {
      if (next === isDown) return;
      isDown = next;
      Animated.timing(progress, { toValue: isDown ? 1 : 0, duration, useNativeDriver: false }).start();
    };
    let last: number | undefined;
    const stop = followScroll((place) => {
      // The last position is reported twice.
      if (place?.offset === last) return;
      // A page that bounces at one of its ends is not scrolled down.
      animate(place !== undefined && last !== undefined && place.offset > Math.max(last, 0) && place.left >= 1);
      last = place?.offset;
    });
    return () => {
      stop();
      animate(false);
    };
  }, [progress, pathname, duration]);
  return progress;
}

const within = (value: number, max: number) => Math.min(Math.max(value, MARGIN), max);

/**
 * Starts in the lower right corner and can be dragged. It is on every page, so it does without the libraries for
 * gestures and animations, which take long to load.
 */
export function DraggableButton({ area, footerHeight, label, isHidden, onPress }: DraggableButtonProps) {
  const { colors } = useTheme();
  const maxX = Math.max(MARGIN, area.width - SIZE - MARGIN);
  const maxY = Math.max(MARGIN, area.height - SIZE - MARGIN - footerHeight);

  // Far beyond the lower right corner. `inArea` draws the button at the nearest place in the area of each page.
  const [place] = useState(() => new Animated.ValueXY({ x: Number.MAX_SAFE_INTEGER, y: Number.MAX_SAFE_INTEGER }));
  const inArea = (value: Animated.Value, max: number) =>
    value.interpolate({ inputRange: [MARGIN, max], outputRange: [MARGIN, max], extrapolate: 'clamp' });

  // While the user scrolls down, the button is moved out over the nearer side.
  const [isLeft, setIsLeft] = useState(false);
  const out = useScrollingDown().interpolate({ inputRange: [0, 1], outputRange: [0, isLeft ? -2 * SIZE : 2 * SIZE] });
  const transform = [{ translateX: inArea(place.x, maxX) }, { translateY: inArea(place.y, maxY) }, { translateX: out }];

  // Where the finger came down, where the button stood then, and whether the finger has moved it.
  const touch = useRef({ finger: { x: 0, y: 0 }, button: { x: 0, y: 0 }, isDrag: false });

  const startTouch = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    place.stopAnimation(({ x, y }) => {
      const button = { x: within(x, maxX), y: within(y, maxY) };
      touch.current = { finger: { x: pageX, y: pageY }, button, isDrag: false };
    });
    return false;
  };
  const moveTouch = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    const { finger, button } = touch.current;
    const [byX, byY] = [pageX - finger.x, pageY - finger.y];
    if (Math.hypot(byX, byY) >= DRAG_SLOP) touch.current.isDrag = true;
    if (touch.current.isDrag) place.setValue({ x: within(button.x + byX, maxX), y: within(button.y + byY, maxY) });
  };
  // After a drag, the button moves to the nearer side.
  const endTouch = () => {
    if (!touch.current.isDrag) return;
    place.x.stopAnimation((x) => {
      const isNearLeft = x < (MARGIN + maxX) / 2;
      setIsLeft(isNearLeft);
      const toValue = isNearLeft ? MARGIN : maxX;
      Animated.spring(place.x, { toValue, ...SPRING, delay: SNAP_DELAY_MS, useNativeDriver: false }).start();
    });
    // Later, since the press that ends a drag comes right after this, and must not open the chat.
    setTimeout(() => {
      touch.current.isDrag = false;
    });
  };
  const press = () => {
    if (!touch.current.isDrag) onPress();
  };

  if (isHidden) return null;
  return (
    <Animated.View
      // Only notes where the touch starts, and leaves it to the button, whose own event comes too late in a browser.
      onStartShouldSetResponderCapture={startTouch}
      style={[styles.button, NO_SCROLLING, { backgroundColor: colors.primary, transform }]}
    >
      <Touchable
        aria-label={label}
        onPressMove={moveTouch}
        onPressOut={endTouch}
        // The button gets the end of a drag, however far it leads.
        pressRetentionOffset={Number.MAX_SAFE_INTEGER}
        onPress={press}
        style={styles.face}
      >
        <Glyph name="robot-outline" size={28} color={colors.onPrimary} />
      </Touchable>
    </Animated.View>
  );
}

/** Keeps a browser from scrolling the page during a drag. */
const NO_SCROLLING = { touchAction: 'none' } as unknown as ViewStyle;

const styles = StyleSheet.create({
  button: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    boxShadow: '0px 3px 6px rgba(0, 0, 0, 0.25)',
  },
  face: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: SIZE / 2, overflow: 'hidden' },
});
