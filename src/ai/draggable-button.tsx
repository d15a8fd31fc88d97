import { usePathname } from 'expo-router';
import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Glyph } from '@/design/glyph';
import { followScroll } from '@/design/scroll-place';
import { FirstMoment } from '@/design/second-tap';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from '@/design/touchable';

const SIZE = 56;
const MARGIN = 12;
const DRAG_SLOP = 8;
const SNAP_DELAY_MS = 450;
const SPRING = { damping: 18, stiffness: 180, mass: 0.8 };

type DraggableButtonProps = {
  area: { width: number; height: number };
  /** How much of the area's lower part belongs to the page's own buttons. */
  taken: number;
  label?: string;
  /** It keeps its place meanwhile. */
  isHidden: boolean;
  onPress: () => void;
};

/** From 0 to 1: it makes way while somebody scrolls down, and is back once they scroll up or open another page. */
function useAway() {
  const { animation } = useTheme();
  const pathname = usePathname();
  const away = useSharedValue(0);
  const duration = 200 * animation.scale;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is the occasion
  useEffect(() => {
    let last = Number.POSITIVE_INFINITY;
    let isAway = false;
    const follow: Parameters<typeof followScroll>[0] = (place) => {
      // The end of a movement is told once more.
      if (place?.offset === last) return;
      const isReading = place !== undefined && place.offset > Math.max(last, 0) && place.left >= 1;
      last = place?.offset ?? Number.POSITIVE_INFINITY;
      if (isReading === isAway) return;
      isAway = isReading;
      away.set(withTiming(isReading ? 1 : 0, { duration }));
    };
    const stop = followScroll(follow);
    return () => {
      stop();
      follow();
    };
  }, [pathname, duration]);
  return away;
}

/** Stands in the lower right corner until somebody drags it elsewhere. It follows the finger without being drawn anew. */
export function DraggableButton({ area, taken, label, isHidden, onPress }: DraggableButtonProps) {
  // The gesture tells the button of a drag, which no drawing needs to know of.
  'use no memo';
  const { colors } = useTheme();
  const maxX = Math.max(MARGIN, area.width - SIZE - MARGIN);
  const maxY = Math.max(MARGIN, area.height - SIZE - MARGIN - taken);

  // As far to the right and down as there is room, wherever that ends on each page.
  const x = useSharedValue(Number.POSITIVE_INFINITY);
  const y = useSharedValue(Number.POSITIVE_INFINITY);
  // How far its corner lies from the finger.
  const grip = useSharedValue({ x: 0, y: 0 });
  const isDragged = useRef(false);
  const noteDrag = () => {
    isDragged.current = true;
  };
  const away = useAway();
  const place = useAnimatedStyle(() => {
    const left = Math.min(x.get(), maxX);
    // Out by the nearer side, where it takes no tap that is meant for the page.
    const out = left < maxX / 2 ? -left - 2 * SIZE : maxX - left + 2 * SIZE;
    return { transform: [{ translateX: left + away.get() * out }, { translateY: Math.min(y.get(), maxY) }] };
  });

  const drag = Gesture.Pan()
    .minDistance(DRAG_SLOP)
    .onBegin(({ absoluteX, absoluteY }) => {
      grip.set({ x: Math.min(x.get(), maxX) - absoluteX, y: Math.min(y.get(), maxY) - absoluteY });
    })
    .onStart(() => {
      scheduleOnRN(noteDrag);
    })
    .onUpdate(({ absoluteX, absoluteY }) => {
      x.set(Math.min(Math.max(grip.get().x + absoluteX, MARGIN), maxX));
      y.set(Math.min(Math.max(grip.get().y + absoluteY, MARGIN), maxY));
    })
    .onEnd(() => {
      const side = x.get() < (MARGIN + maxX) / 2 ? MARGIN : maxX;
      x.set(withDelay(SNAP_DELAY_MS, withSpring(side, SPRING)));
    });

  if (isHidden) return null;
  return (
    <GestureDetector gesture={drag}>
      <Animated.View style={[styles.button, { backgroundColor: colors.primary }, place]}>
        <Touchable
          aria-label={label}
          // A browser takes the end of a drag for a press as well.
          onPressIn={() => {
            isDragged.current = false;
          }}
          onPress={() => isDragged.current || onPress()}
          style={styles.face}
        >
          <Glyph name="robot-outline" size={28} color={colors.onPrimary} />
        </Touchable>
        {/* Where another page had its main button until now. */}
        <FirstMoment />
      </Animated.View>
    </GestureDetector>
  );
}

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
