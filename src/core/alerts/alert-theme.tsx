import type { ReactNode } from 'react';
import { useColorScheme } from 'react-native';
import { MD3DarkTheme, MD3LightTheme, ThemeProvider } from 'react-native-paper';

/** The design kit only has colours for failures. */
const LIGHT = withSuccess(MD3LightTheme, { successContainer: '#DCFCE7', onSuccessContainer: '#14532D' });
const DARK = withSuccess(MD3DarkTheme, { successContainer: '#14532D', onSuccessContainer: '#DCFCE7' });

function withSuccess(theme: typeof MD3LightTheme, success: Record<string, string>) {
  return { ...theme, colors: { ...theme.colors, ...success } };
}

/** Alerts look the same on every screen. */
export function AlertTheme({ children }: { children: ReactNode }) {
  return <ThemeProvider theme={useColorScheme() === 'dark' ? DARK : LIGHT}>{children}</ThemeProvider>;
}
