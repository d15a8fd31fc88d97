import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from './theme/use-theme';
import { Touchable } from './touchable';

interface CloseButtonProps {
  /** The circle that shows; a finger has more. */
  size: number;
  color: string;
  onPress: () => void;
  /** The sign in it. */
  children: ReactNode;
}

export function CloseButton({ size, color, onPress, children }: CloseButtonProps) {
  const { minTouch } = useTheme().kelvaro.a11y;
  const area = { width: minTouch, height: minTouch, borderRadius: minTouch / 2, margin: (size - minTouch) / 2 };
  return (
    <Touchable aria-label="Close" onPress={onPress} style={[styles.centred, area]}>
      <View style={[styles.centred, { width: size, height: size, borderRadius: size / 2, backgroundColor: color }]}>
        {children}
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
});
