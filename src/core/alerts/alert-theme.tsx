import type { ReactNode } from 'react';
import { useColorScheme } from 'react-native';
import { MD3DarkTheme, MD3LightTheme, ThemeProvider } from 'react-native-paper';

/** Alerts look the same wherever they are drawn, whatever theme the screen below has. */
export function AlertTheme({ children }: { children: ReactNode }) {
  const theme = useColorScheme() === 'dark' ? MD3DarkTheme : MD3LightTheme;
  return <ThemeProvider theme={theme}>{children}</ThemeProvider>;
}
