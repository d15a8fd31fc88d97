import type { ReactNode } from 'react';
import { PaperProvider, ThemeProvider } from 'react-native-paper';
import { Glyph, type GlyphName } from '@/design/pictures/glyph';
import { useAppThemeSettings } from './theme-provider';
import { useReducedMotion } from './use-reduced-motion';

type KitIcon = { name: unknown; size: number; color?: string };

const settings = {
  icon: ({ name, size, color = '' }: KitIcon) => <Glyph name={name as GlyphName} size={size} color={color} />,
};

/**
 * Gives React Native Paper the user's theme. Its own provider ignores reduced motion if it gets a theme, so a second
 * provider inside it sets the theme.
 */
export function KitProvider({ children }: { children: ReactNode }) {
  const { paperTheme } = useAppThemeSettings();
  const scale = useReducedMotion() ? 0 : paperTheme.animation.scale;
  const theme = { ...paperTheme, animation: { ...paperTheme.animation, scale } };
  return (
    <PaperProvider settings={settings}>
      <ThemeProvider theme={theme}>{children}</ThemeProvider>
    </PaperProvider>
  );
}
