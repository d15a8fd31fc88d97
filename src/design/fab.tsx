import type { ComponentProps } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { FAB } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';
import { useTheme } from './theme/use-theme';
import { useIsInView } from './use-just-opened';

const SIZES = {
  small: { width: 42, height: 42, borderRadius: 8 },
  medium: { width: 48, height: 48, borderRadius: 10 },
  large: { width: 64, height: 64, borderRadius: 12 },
};

type FabProps = Omit<ComponentProps<typeof FAB>, 'size' | 'mode' | 'color' | 'label' | 'style'> & {
  icon: string;
  /** What it does, in words: "Scan a barcode". */
  accessibilityLabel: string;
  size?: keyof typeof SIZES;
  /** May move it. */
  style?: StyleProp<ViewStyle>;
};

/** A button that floats over what scrolls, under the thumb. */
export function Fab({ size = 'medium', style, ...button }: FabProps) {
  const { colors } = useTheme();
  const look = { backgroundColor: colors.primary, borderColor: colors.onPrimary };
  return (
    <BelowMessages isInView={useIsInView()} style={[styles.place, style]}>
      <FAB {...button} mode="elevated" color={colors.onPrimary} style={[styles.box, SIZES[size], look]} />
    </BelowMessages>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', right: 0, bottom: 0, padding: 16, pointerEvents: 'box-none' },
  box: { borderWidth: 0.5, alignItems: 'center', justifyContent: 'center' },
});
