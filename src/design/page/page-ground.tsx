import { NavigationContext } from 'expo-router/react-navigation';
import { type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { DialogTitleId } from '@/design/windows/dialog-title';
import { KeyboardAwareView } from './keyboard-aware-view';

/** The background of every page. It ends where the keyboard begins, and ignores the second tap of a double tap. */
export function PageGround({ children }: { children?: ReactNode }) {
  const { colors } = useTheme();
  const navigation = use(NavigationContext);
  const color = { backgroundColor: colors.background };
  // For a page in a window, the window does this.
  const isInWindow = use(DialogTitleId) !== undefined;
  if (isInWindow) return <View style={[styles.fill, color]}>{children}</View>;
  return (
    <KeyboardAwareView
      style={color}
      // While the next page renders, taps wait. The second tap on a row would open its page again.
      onStartShouldSetResponderCapture={() => navigation?.isFocused() === false}
    >
      {children}
    </KeyboardAwareView>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
