import { capitalize } from '@/core/formats/text';

const ICONS = {
  error: 'alert-circle-outline',
  success: 'check-circle-outline',
  info: 'information-outline',
} as const;

type ThemeColors = { surfaceVariant: string; onSurface: string };

/** The icon and the colours of an alert, whose variant is "error", "success", "info" or another colour of the theme. */
export function alertLook(themeColors: ThemeColors, variant = 'default') {
  const role = variant === 'default' ? 'surface' : variant;
  const named = themeColors as unknown as Record<string, string | undefined>;
  return {
    icon: ICONS[variant as keyof typeof ICONS] ?? ('bell-outline' as const),
    backgroundColor: named[`${role}Container`] ?? themeColors.surfaceVariant,
    color: named[`on${capitalize(role)}Container`] ?? themeColors.onSurface,
  };
}
