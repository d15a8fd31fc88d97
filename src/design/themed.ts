import type { AppTheme } from '@/design/theme/theme';

/** Styles that depend on the theme are worked out once per theme, not once for every row of a long list. */
export function themed<Styles>(make: (theme: AppTheme) => Styles) {
  const made = new WeakMap<AppTheme, Styles>();
  return (theme: AppTheme): Styles => {
    const known = made.get(theme);
    if (known) return known;
    const styles = make(theme);
    made.set(theme, styles);
    return styles;
  };
}
