import { NavigationContext } from 'expo-router/react-navigation';
import { type ReactNode, use } from 'react';
import { StyleSheet, View } from 'react-native';
import { DialogTitleId } from './dialog-title';
import { KeyboardAwareView } from './keyboard-aware-view';
import { useTheme } from './theme/use-theme';

/** What every page stands on: it ends where the keyboard begins, and each tap on it counts once. */
export function PageGround({ children }: { children?: ReactNode }) {
  const { colors } = useTheme();
  const navigation = use(NavigationContext);
  const color = { backgroundColor: colors.background };
  // A window does the same for the page that lies in it.
  const isInWindow = use(DialogTitleId) !== undefined;
  if (isInWindow) return <View style={[styles.fill, color]}>{children}</View>;
  return (
    <KeyboardAwareView
      style={color}
      // Taps wait while the next page is drawn: the second one on a row would open its page once more.
      onStartShouldSetResponderCapture={() => navigation?.isFocused() === false}
    >
      {children}
    </KeyboardAwareView>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
