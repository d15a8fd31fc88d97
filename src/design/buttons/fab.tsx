import { type ComponentProps, createContext, use, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { FAB } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';
import { useIsInView } from '@/design/page/use-is-in-view';
import { useTheme } from '@/design/theme/use-theme';

const SIZES = {
  small: { width: 42, height: 42, borderRadius: 8 },
  medium: { width: 48, height: 48, borderRadius: 10 },
  large: { width: 64, height: 64, borderRadius: 12 },
};

type FabProps = Omit<ComponentProps<typeof FAB>, 'size' | 'mode' | 'color' | 'label' | 'style'> & {
  icon: string;
  /** The label for screen readers: "Scan a barcode". */
  accessibilityLabel: string;
  size?: keyof typeof SIZES;
  /** Positions the button. */
  style?: StyleProp<ViewStyle>;
};

/** How far the floating buttons are moved away: from 0 to 1. */
export const FabAwayContext = createContext(new Animated.Value(0));

/** Hides floating buttons while the user scrolls down, since they cover the rows. Causes no rendering. */
export function useFabAway() {
  const { animation } = useTheme();
  const [away] = useState(() => new Animated.Value(0));
  const isAway = useRef(false);
  const moveFab = (isScrollingDown: boolean) => {
    if (isScrollingDown === isAway.current) return;
    isAway.current = isScrollingDown;
    const duration = 200 * animation.scale;
    Animated.timing(away, { toValue: isScrollingDown ? 1 : 0, duration, useNativeDriver: true }).start();
  };
  return { away, moveFab };
}

/** A round button that floats above a list. */
export function Fab({ size = 'medium', style, ...button }: FabProps) {
  const { colors } = useTheme();
  const away = use(FabAwayContext);
  const slide = away.interpolate({ inputRange: [0, 1], outputRange: [0, 96] });
  const opacity = away.interpolate({ inputRange: [0, 1], outputRange: [1, 0] });
  const look = { backgroundColor: colors.primary, borderColor: colors.onPrimary };
  return (
    <BelowMessages isInView={useIsInView()} style={[styles.place, style]}>
      <Animated.View style={{ opacity, transform: [{ translateY: slide }] }}>
        <FAB {...button} mode="elevated" color={colors.onPrimary} style={[styles.box, SIZES[size], look]} />
      </Animated.View>
    </BelowMessages>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', right: 0, bottom: 0, padding: 16, pointerEvents: 'box-none' },
  box: { borderWidth: 0.5, alignItems: 'center', justifyContent: 'center' },
});
