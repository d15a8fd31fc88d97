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
  /** The height of the page's own buttons at the lower edge of the area. */
  taken: number;
  label?: string;
  /** A hidden button keeps its place. */
  isHidden: boolean;
  onPress: () => void;
};

/** Moves the button out (1) while the user scrolls down, and back (0) when they scroll up or open a page. */
function useAway() {
  const { animation } = useTheme();
  const pathname = usePathname();
  const [away] = useState(() => new Animated.Value(0));
  const duration = 200 * animation.scale;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is the occasion
  useEffect(() => {
    let last = Number.POSITIVE_INFINITY;
    let isAway = false;
    const follow: Parameters<typeof followScroll>[0] = (place) => {
      // The last position is reported twice.
      if (place?.offset === last) return;
      const isReading = place !== undefined && place.offset > Math.max(last, 0) && place.left >= 1;
      last = place?.offset ?? Number.POSITIVE_INFINITY;
      if (isReading === isAway) return;
      isAway = isReading;
      Animated.timing(away, { toValue: isReading ? 1 : 0, duration, useNativeDriver: false }).start();
    };
    const stop = followScroll(follow);
    return () => {
      stop();
      follow();
    };
  }, [away, pathname, duration]);
  return away;
}

const within = (value: number, max: number) => Math.min(Math.max(value, MARGIN), max);

/**
 * Starts in the lower right corner and can be dragged. It is on every page, so it does without the libraries for
 * gestures and animations, which take long to load.
 */
export function DraggableButton({ area, taken, label, isHidden, onPress }: DraggableButtonProps) {
  const { colors } = useTheme();
  const maxX = Math.max(MARGIN, area.width - SIZE - MARGIN);
  const maxY = Math.max(MARGIN, area.height - SIZE - MARGIN - taken);

  // The lower right corner: `shown` limits the place to the room on each page.
  const [place] = useState(() => new Animated.ValueXY({ x: Number.MAX_SAFE_INTEGER, y: Number.MAX_SAFE_INTEGER }));
  const shown = (value: Animated.Value, max: number) =>
    value.interpolate({ inputRange: [MARGIN, max], outputRange: [MARGIN, max], extrapolate: 'clamp' });
  // The button leaves by the edge that it stands at.
  const [isLeft, setIsLeft] = useState(false);
  const out = useAway().interpolate({ inputRange: [0, 1], outputRange: [0, isLeft ? -2 * SIZE : 2 * SIZE] });
  const transform = [{ translateX: shown(place.x, maxX) }, { translateY: shown(place.y, maxY) }, { translateX: out }];

  // The distance from the finger to the button's corner, and where the finger came down.
  const grip = useRef({ x: 0, y: 0, fromX: 0, fromY: 0 });
  const isDragged = useRef(false);

  const hold = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    isDragged.current = false;
    place.stopAnimation(({ x, y }) => {
      grip.current = { x: within(x, maxX) - pageX, y: within(y, maxY) - pageY, fromX: pageX, fromY: pageY };
    });
    return false;
  };
  const follow = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    const { x, y, fromX, fromY } = grip.current;
    if (Math.hypot(pageX - fromX, pageY - fromY) >= DRAG_SLOP) isDragged.current = true;
    if (isDragged.current) place.setValue({ x: within(x + pageX, maxX), y: within(y + pageY, maxY) });
  };
  const release = () => {
    if (!isDragged.current) return;
    place.x.stopAnimation((x) => {
      const isNearLeft = x < (MARGIN + maxX) / 2;
      setIsLeft(isNearLeft);
      const toValue = isNearLeft ? MARGIN : maxX;
      Animated.spring(place.x, { toValue, ...SPRING, delay: SNAP_DELAY_MS, useNativeDriver: false }).start();
    });
    // The press that ends a drag comes right after this, and must not open the chat.
    setTimeout(() => {
      isDragged.current = false;
    });
  };

  if (isHidden) return null;
  return (
    <Animated.View
      // Notes where the finger comes down. In a browser, the button's own event comes too late.
      onStartShouldSetResponderCapture={hold}
      style={[styles.button, NO_SCROLLING, { backgroundColor: colors.primary, transform }]}
    >
      <Touchable
        aria-label={label}
        onPressMove={follow}
        onPressOut={release}
        // The button gets the end of a drag, however far it leads.
        pressRetentionOffset={Number.MAX_SAFE_INTEGER}
        onPress={() => isDragged.current || onPress()}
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
