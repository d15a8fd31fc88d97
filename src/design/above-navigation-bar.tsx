import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { SafeAreaInsetsContext, useSafeAreaInsets } from 'react-native-safe-area-context';

interface AboveNavigationBarProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Ends above the system's bar. What is inside has no inset of its own to keep at the bottom. */
export function AboveNavigationBar({ style, children }: AboveNavigationBarProps) {
  const insets = useSafeAreaInsets();
  return (
    <View style={[style, { paddingBottom: insets.bottom }]}>
      <SafeAreaInsetsContext.Provider value={{ ...insets, bottom: 0 }}>{children}</SafeAreaInsetsContext.Provider>
    </View>
  );
}
