import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from './theme/use-theme';

/**
 * Colours the strip behind the status bar, since an edge-to-edge window ignores a background of the bar itself.
 * What is inside begins below it and has no inset of its own to keep at the top.
 */
export function BelowStatusBar({ children }: { children: ReactNode }) {
  const insets = useSafeAreaInsets();
  const { dark, colors } = useTheme();
  return (
    <>
      <View style={{ height: insets.top, backgroundColor: dark ? colors.primaryContainer : colors.primary }} />
      <SafeAreaInsetsContext value={{ ...insets, top: 0 }}>{children}</SafeAreaInsetsContext>
    </>
  );
}
