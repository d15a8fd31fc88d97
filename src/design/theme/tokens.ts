/** Sizes in points, for all themes. */
export const KELVARO_TOKENS = {
  spacing: { 1: 4, 2: 8, 3: 12, 4: 16, 5: 20, 6: 24, 8: 32, 10: 40, 12: 48, 16: 64 },
  radius: { button: 16, card: 16, dialog: 24, bottomSheet: 32, input: 16, chip: 999, icon: 16 },
  size: {
    appBar: 64,
    bottomNav: 72,
    listItem: 72,
    input: 56,
    icon: 26,
    avatarXs: 24,
    avatarSm: 32,
    avatarMd: 40,
    avatarLg: 56,
    avatarXl: 72,
    minTouch: 44,
    // The space at the end of scrolling content, so that a floating button doesn't cover the last one.
    floatingRoom: 80,
  },
  typography: { display: 36, h1: 30, h2: 24, h3: 20, title: 18, body: 16, small: 14, caption: 12, button: 16 },
  elevation: {
    card: { shadowOffset: { width: 0, height: 6 }, shadowOpacity: 0.08, shadowRadius: 20, elevation: 2 },
    floating: { shadowOffset: { width: 0, height: 10 }, shadowOpacity: 0.15, shadowRadius: 30, elevation: 6 },
  },
  a11y: { minTouch: 44, hitSlop: 8 },
} as const;

export const SEMANTIC_TONES = [
  'primary',
  'secondary',
  'tertiary',
  'success',
  'info',
  'warning',
  'error',
  'neutral',
] as const;

export type SemanticTone = (typeof SEMANTIC_TONES)[number];
