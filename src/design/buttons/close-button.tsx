import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { Touchable } from './touchable';

interface CloseButtonProps {
  onPress: () => void;
  /** The visible circle. The touch area is larger. */
  size?: number;
  color?: string;
  /** Replaces the icon. */
  children?: ReactNode;
}

/** Closes a window. For its upper right corner. */
export function CloseButton({ onPress, size = 30, color, children }: CloseButtonProps) {
  const { colors, kelvaro } = useTheme();
  const { minTouch } = kelvaro.a11y;
  const area = { width: minTouch, height: minTouch, borderRadius: minTouch / 2, margin: (size - minTouch) / 2 };
  const circle = {
    width: size,
    height: size,
    borderRadius: size / 2,
    backgroundColor: color ?? colors.elevation.level1,
  };
  return (
    <Touchable aria-label="Close" onPress={onPress} style={[styles.centred, area]}>
      <View style={[styles.centred, circle]}>
        {children ?? <IonGlyph name="close" size={18} color={colors.error} />}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
