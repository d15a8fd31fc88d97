/*
 * Keeps the user's theme choice and provides the theme built from it. On each render the provider
 * takes the stored preferences, replaces invalid fields, resolves `system` to the device's mode
 * and builds the theme. Components below read the result through the hook and change it through
 * its setters, which update one stored field each; everything else is derived again from there.
 */
import { createContext, type ReactNode, use } from 'react';
import { useColorScheme } from 'react-native';
import { START_KEYS } from '@/core/storage/start-keys';
import { useLocalStorage } from '@/core/storage/use-local-storage';
import { PALETTES, type PaletteKey } from './palettes';
import { type AppTheme, buildTheme, type ResolvedMode } from './theme';

const THEME_MODES = ['system', 'light', 'dark'] as const;
type ThemeMode = (typeof THEME_MODES)[number];
export type ThemePreferences = { mode: ThemeMode; primary: PaletteKey; secondary: PaletteKey };
export type PaletteOption = { value: PaletteKey; label: string; swatch: string };

export type ThemeSettings = {
  ready: boolean;
  themeMode: ThemeMode;
  resolvedMode: ResolvedMode;
  primaryColor: PaletteKey;
  secondaryColor: PaletteKey;
  paperTheme: AppTheme;
  colorOptions: PaletteOption[];
  setThemeMode: (mode: ThemeMode) => void;
  setPrimaryColor: (palette: PaletteKey) => void;
  setSecondaryColor: (palette: PaletteKey) => void;
};

const DEFAULTS: ThemePreferences = { mode: 'system', primary: 'indigo', secondary: 'teal' };

/**
 * Only the choices offered to the user. Whether a stored name is valid depends on `PALETTES`, so a
 * new palette needs an entry here to be selectable.
 */
const colorOptions: PaletteOption[] = [
  { value: 'indigo', label: 'Indigo', swatch: PALETTES.indigo.seed },
  { value: 'teal', label: 'Teal', swatch: PALETTES.teal.seed },
  { value: 'amber', label: 'Amber', swatch: PALETTES.amber.seed },
  { value: 'slate', label: 'Slate', swatch: PALETTES.slate.seed },
  { value: 'violet', label: 'Violet', swatch: PALETTES.violet.seed },
];

/** Ignores damaged values, which must not keep the app from starting. */
function validPreferences(stored: Partial<ThemePreferences> | null): ThemePreferences {
  // `Object.hasOwn` rejects inherited names such as `constructor`, which `in` would accept as
  // palettes.
  const isPalette = (key: unknown): key is PaletteKey => typeof key === 'string' && Object.hasOwn(PALETTES, key);
  // Each field falls back alone: `{ mode: 'night', secondary: 'slate' }` gives `system`, `indigo`
  // and `slate`. A missing record gives all defaults.
  return {
    mode: THEME_MODES.find((mode) => mode === stored?.mode) ?? DEFAULTS.mode,
    primary: isPalette(stored?.primary) ? stored.primary : DEFAULTS.primary,
    secondary: isPalette(stored?.secondary) ? stored.secondary : DEFAULTS.secondary,
  };
}

export const ThemeSettingsContext = createContext<ThemeSettings | null>(null);

export function ThemeProvider({ children }: { children: ReactNode }) {
  const deviceScheme = useColorScheme();
  const { state, update, ready } = useLocalStorage<ThemePreferences>(START_KEYS.theme, DEFAULTS);
  const { mode, primary, secondary } = validPreferences(state);
  // The device may report no scheme at all, which counts as light.
  const deviceMode = deviceScheme === 'dark' ? 'dark' : 'light';
  const resolvedMode = mode === 'system' ? deviceMode : mode;
  const paperTheme = buildTheme(resolvedMode, primary, secondary);

  const settings: ThemeSettings = {
    ready,
    themeMode: mode,
    resolvedMode,
    primaryColor: primary,
    secondaryColor: secondary,
    paperTheme,
    colorOptions,
    // The setters discard the result of `update`, so callers can't wait for the write.
    setThemeMode: (value) => void update('mode', value),
    setPrimaryColor: (value) => void update('primary', value),
    setSecondaryColor: (value) => void update('secondary', value),
  };
  return <ThemeSettingsContext value={settings}>{children}</ThemeSettingsContext>;
}

/**
 * The context starts as `null`, so a component outside the provider fails here with a clear
 * message instead of later on a missing field.
 */
export function useAppThemeSettings(): ThemeSettings {
  const settings = use(ThemeSettingsContext);
  if (!settings) throw new Error('useAppThemeSettings must be used within ThemeProvider');
  return settings;
}
