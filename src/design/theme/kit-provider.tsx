import type { ReactNode } from 'react';
import { PaperProvider, ThemeProvider } from 'react-native-paper';
import { useReducedMotion } from '../use-reduced-motion';
import { useAppThemeSettings } from './theme-provider';

/**
 * Gives React Native Paper the user's theme. Its own provider ignores reduced motion if it gets a theme, so a second
 * provider inside it sets the theme.
 */
export function KitProvider({ children }: { children: ReactNode }) {
  const { paperTheme } = useAppThemeSettings();
  const scale = useReducedMotion() ? 0 : paperTheme.animation.scale;
  const theme = { ...paperTheme, animation: { ...paperTheme.animation, scale } };
  return (
    <PaperProvider>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </PaperProvider>
  );
}
