/*
 * Works out the five colours of a semantic tone from a theme's colours. Each is looked up under
 * one or two keys, the more specific first, and ends in a fixed hex value, so that a result is
 * never missing.
 */
import { capitalize } from '@/core/formats/text';
import type { SemanticTone } from './tokens';

export type SemanticToneColors = {
  color: string;
  onColor: string;
  container: string;
  onContainer: string;
  surface: string;
};

type ColorMap = { readonly [role: string]: unknown };

export function readColor(colors: ColorMap, key: string, fallback: string): string {
  const value = colors[key];
  // An empty string counts as missing, as does a nested entry such as `elevation`.
  return typeof value === 'string' && value ? value : fallback;
}

/** The colours of a tone. A colour that the theme lacks is replaced by a similar one. */
export function getSemanticToneColors(colors: ColorMap, tone: SemanticTone): SemanticToneColors {
  // Folds from the right, so the first key wins: `textSecondary` is read with '#6B7280' as its
  // fallback, and the result is the fallback for `onSurfaceVariant`.
  const first = (keys: string[], last: string) =>
    keys.reduceRight((fallback, key) => readColor(colors, key, fallback), last);

  if (tone === 'neutral') {
    return {
      color: first(['onSurfaceVariant', 'textSecondary'], '#6B7280'),
      onColor: first(['surface'], '#FFFFFF'),
      container: first(['neutralContainer', 'surfaceVariant'], '#F3F4F6'),
      onContainer: first(['onNeutralContainer', 'onSurface'], '#111827'),
      surface: first(['neutralSurface', 'surface'], '#FFFFFF'),
    };
  }

  const onTone = `on${capitalize(tone)}`;
  return {
    color: first([tone, 'primary'], '#4F46E5'),
    onColor: first([onTone, 'onPrimary'], '#FFFFFF'),
    container: first([`${tone}Container`, 'primaryContainer'], '#E2DFFF'),
    onContainer: first([`${onTone}Container`, 'onSurface'], '#111827'),
    surface: first([`${tone}Surface`, 'surface'], '#FFFFFF'),
  };
}
