import type { ReactNode } from 'react';
import { PaperProvider, ThemeProvider } from 'react-native-paper';
import { useReducedMotion } from '../use-reduced-motion';
import { useAppThemeSettings } from './theme-provider';

/**
 * Gives the component kit the user's theme. The kit's own provider forgets about reduced motion once it is handed a
 * theme, so the theme comes one step further in.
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
