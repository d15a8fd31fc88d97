import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { FAB } from 'react-native-paper';
import { useTheme } from './theme/use-theme';

const SIZES = {
  small: { width: 42, height: 42, borderRadius: 8 },
  medium: { width: 48, height: 48, borderRadius: 10 },
  large: { width: 64, height: 64, borderRadius: 12 },
};

type FabProps = Omit<ComponentProps<typeof FAB>, 'size' | 'mode' | 'color' | 'label'> & {
  icon: string;
  /** What it does, in words: "Scan a barcode". */
  accessibilityLabel: string;
  size?: keyof typeof SIZES;
};

/** A button that floats over what scrolls, under the thumb. The caller's style may move it. */
export function Fab({ size = 'medium', style, ...button }: FabProps) {
  const { colors } = useTheme();
  const look = { backgroundColor: colors.primary, borderColor: colors.onPrimary };
  return (
    <FAB
      {...button}
      mode="elevated"
      color={colors.onPrimary}
      style={[styles.place, style, styles.box, SIZES[size], look]}
    />
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', right: 16, bottom: 16 },
  box: { borderWidth: 0.5, alignItems: 'center', justifyContent: 'center' },
});
