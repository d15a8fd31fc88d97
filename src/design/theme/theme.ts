/*
 * Builds complete themes for the kit: one from a mode and two palettes, and a light one for
 * receipts that starts from the first and replaces two accents. Whatever isn't set here, such as
 * fonts, comes from the kit's own theme.
 */
import { MD3DarkTheme, MD3LightTheme, type MD3Theme } from 'react-native-paper';
import { getColorValue } from '@/core/tables/colors';
import { PALETTES, type PaletteKey } from './palettes';
import { semanticColors } from './semantic-colors';
import { composeThemeColors, type ThemeColors } from './theme-colors';
import { KELVARO_TOKENS } from './tokens';

export type { ThemeColors } from './theme-colors';
export type ResolvedMode = 'light' | 'dark';
/**
 * The kit's `colors` type is removed first, so that the wider one replaces it.
 */
export type AppTheme = Omit<MD3Theme, 'colors'> & { colors: ThemeColors; kelvaro: typeof KELVARO_TOKENS };

export function buildTheme(mode: ResolvedMode, primary: PaletteKey, secondary: PaletteKey): AppTheme {
  const base = mode === 'dark' ? MD3DarkTheme : MD3LightTheme;
  return {
    ...base,
    kelvaro: KELVARO_TOKENS,
    colors: composeThemeColors({
      baseColors: base.colors,
      semantic: semanticColors[mode],
      primaryScheme: PALETTES[primary].schemes[mode],
      secondaryScheme: PALETTES[secondary].schemes[mode],
    }),
  };
}

/** The theme of receipts: always light, in the organization's colour. */
export function buildReceiptTheme(brandColor?: string | null): AppTheme {
  // The palettes are fixed, so a receipt doesn't depend on the user's choice.
  const theme = buildTheme('light', 'indigo', 'teal');
  if (!brandColor) return theme;
  // An organization's colour is stored by name ("Indigo"), which QR codes and native styles don't know.
  const color = brandColor.startsWith('#') ? brandColor : getColorValue(brandColor);
  // Other accents, such as `onPrimary` and `primaryContainer`, stay those of indigo.
  return { ...theme, colors: { ...theme.colors, primary: color, tertiary: color } };
}
