import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/use-theme';

/**
 * Colours the area behind the status bar, whose own background has no effect in an edge-to-edge window. The content
 * begins below it, and needs no inset at the top.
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
