/** The colours of the home page, in light and dark mode. */
const PALETTE = {
  ink: '#1F2937',
  muted: '#6B7280',
  white: '#FFFFFF',
  border: '#E5E7EB',
  screen: '#F8F9FB',
  primary: '#6366F1',
  primaryLight: '#C7D2FE',
  success: '#10B981',
  successLight: '#D1FAE5',
  warning: '#F59E0B',
  warningLight: '#FEF3C7',
  info: '#3B82F6',
  infoLight: '#DBEAFE',
  danger: '#EF4444',
  dangerLight: '#FEE2E2',
};

/**
 * Follows from the object, so a new colour there is part of the type at once.
 */
export type HomePalette = typeof PALETTE;

/**
 * Returns one shared object, the same on every render, so callers must not change it.
 */
export const useHomePalette = (): HomePalette => PALETTE;

/**
 * Lets some of the colour behind it show through.
 */
const GLASS = 'rgba(255,255,255,0.72)';

/**
 * Only positions 1 and 2 have a colour of their own; 0 and all others are white.
 */
export function getStatTone(position: number, palette: HomePalette) {
  if (position === 1) return { bg: palette.successLight, pillBg: GLASS, pillText: palette.success };
  if (position === 2) return { bg: palette.warningLight, pillBg: GLASS, pillText: palette.warning };
  return { bg: palette.white, pillBg: palette.primaryLight, pillText: palette.primary };
}

/**
 * Each tone needs a partner in `PALETTE` that ends in "Light", because `getQuickLinkTone` builds
 * that name.
 */
const LINK_TONES = { org: 'primary', store: 'info', sales: 'warning' } as const;

/**
 * "store" gives `infoLight` behind an icon in `info`. An unknown kind gets the success colours.
 */
export function getQuickLinkTone(kind: string, palette: HomePalette) {
  const tone = LINK_TONES[kind as keyof typeof LINK_TONES] ?? 'success';
  return { bg: palette[`${tone}Light`], iconBg: palette.white, iconColor: palette[tone] };
}

export const getActionTone = (kind: string, palette: HomePalette) =>
  kind === 'warning'
    ? { bg: palette.warningLight, iconBg: 'rgba(255,255,255,0.75)', iconColor: palette.warning, arrowBg: GLASS }
    : { bg: palette.primaryLight, iconBg: 'rgba(255,255,255,0.78)', iconColor: palette.primary, arrowBg: GLASS };

/** The first letter of a name, for an avatar. */
export const getInitial = (name: string) => name.trim().charAt(0).toUpperCase() || 'S';
