import type { ReactNode } from 'react';
import { PaperProvider, ThemeProvider } from 'react-native-paper';
import { Glyph, type GlyphName } from '../glyph';
import { useReducedMotion } from '../use-reduced-motion';
import { useAppThemeSettings } from './theme-provider';

// The signs in the kit's own components are drawn like all others.
const SETTINGS = {
  icon: ({ name, size, color }: { name: string; size: number; color?: string }) => (
    <Glyph name={name as GlyphName} size={size} color={color ?? '#000'} />
  ),
};

/**
 * Gives the component kit the user's theme. The kit's own provider forgets about reduced motion once it is handed a
 * theme, so the theme comes one step further in.
 */
export function KitProvider({ children }: { children: ReactNode }) {
  const { paperTheme } = useAppThemeSettings();
  const scale = useReducedMotion() ? 0 : paperTheme.animation.scale;
  const theme = { ...paperTheme, animation: { ...paperTheme.animation, scale } };
  return (
    <PaperProvider settings={SETTINGS}>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </PaperProvider>
  );
}
