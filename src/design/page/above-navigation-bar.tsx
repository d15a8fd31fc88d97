import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/design/theme/use-theme';
import { MAX_CONTENT_WIDTH } from './widths';

type AreaProps = { children?: ReactNode };

/** Ends above the system's navigation bar, so that the content needs no inset at the bottom. */
export function AboveNavigationBar({ children }: AreaProps) {
  const insets = useSafeAreaInsets();
  const { colors } = useTheme();
  return (
    <View style={[styles.fill, { paddingBottom: insets.bottom, backgroundColor: colors.background }]}>
      <SafeAreaInsetsContext value={{ ...insets, bottom: 0 }}>{children}</SafeAreaInsetsContext>
    </View>
  );
}

/** Like `AboveNavigationBar`, for the app's column in the middle of a wide window. */
export const AppColumn = ({ children }: AreaProps) => (
  <AboveNavigationBar>
    <View style={[styles.fill, styles.column]}>{children}</View>
  </AboveNavigationBar>
);

const styles = StyleSheet.create({
  fill: { flex: 1 },
  column: { width: '100%', maxWidth: MAX_CONTENT_WIDTH, alignSelf: 'center' },
});
