/*
 * Merges the kit's base colours, the app's semantic colours and two palettes into one flat table.
 * One function picks the colours of a single role from a palette; the other spreads these picks
 * over the base and then sets pages, texts and elevation by name. The primary palette also
 * supplies the tertiary accents, so the secondary palette reaches the secondary keys only.
 */
import type { MD3Theme } from 'react-native-paper';
import { capitalize } from '@/core/formats/text';
import type { PaletteScheme } from './palettes';
import type { SemanticColors } from './semantic-colors';

export const PALETTE_ROLE_KEYS = ['primary', 'secondary', 'tertiary'] as const;
export const ROLE_KEY_SUFFIXES = ['', 'Container', 'Surface', 'Fixed', 'FixedDim'] as const;

type PaletteRole = (typeof PALETTE_ROLE_KEYS)[number];
export type ThemeColors = MD3Theme['colors'] & SemanticColors & PaletteScheme;

/** The colours of one role. Missing ones are left out, so that they don't replace others with `undefined`. */
export function pickPaletteRole(scheme: Partial<PaletteScheme>, role: PaletteRole): Partial<PaletteScheme> {
  // For `primary` this is `onPrimary`, the start of the names of text colours such as
  // `onPrimaryContainer`.
  const onRole = `on${capitalize(role)}`;
  // Two names break the pattern: `Surface` has no text colour of its own here, and the one paired
  // with `FixedDim` ends in `FixedVariant`.
  const keys = [
    role,
    onRole,
    `${role}Container`,
    `${onRole}Container`,
    `${role}Surface`,
    `${role}Fixed`,
    `${onRole}Fixed`,
    `${role}FixedDim`,
    `${onRole}FixedVariant`,
  ] as (keyof PaletteScheme)[];
  // An empty string counts as missing too, so the colour spread earlier stays.
  return Object.fromEntries(keys.filter((key) => scheme[key]).map((key) => [key, scheme[key]]));
}

type Sources = {
  baseColors: MD3Theme['colors'];
  semantic: SemanticColors;
  primaryScheme: PaletteScheme;
  secondaryScheme: PaletteScheme;
};

/** Later lines win. Palettes only set accents: pages, cards and texts have the app's own colours. */
export function composeThemeColors({ baseColors, semantic, primaryScheme, secondaryScheme }: Sources): ThemeColors {
  // `inversePrimary` belongs to no role's keys, so it is taken from the primary palette
  // separately, with the kit's colour if that is empty.
  return {
    ...baseColors,
    ...semantic,
    ...pickPaletteRole(primaryScheme, 'primary'),
    ...pickPaletteRole(secondaryScheme, 'secondary'),
    ...pickPaletteRole(primaryScheme, 'tertiary'),
    inversePrimary: primaryScheme.inversePrimary || baseColors.inversePrimary,
    background: semantic.background,
    surface: semantic.surface,
    surfaceVariant: semantic.surfaceVariant,
    outline: semantic.outline,
    outlineVariant: semantic.outlineVariant,
    onBackground: semantic.textPrimary,
    onSurface: semantic.textPrimary,
    onSurfaceVariant: semantic.textSecondary,
    // The kit's own are lilac.
    elevation: {
      level0: 'transparent',
      level1: semantic.surfaceVariant,
      level2: semantic.surfaceVariant,
      level3: semantic.surfaceVariant,
      level4: semantic.surfaceContainerHighest,
      level5: semantic.surfaceContainerHighest,
    },
  } as ThemeColors;
}
