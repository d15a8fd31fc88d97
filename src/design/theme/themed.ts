import type { AppTheme } from '@/design/theme/theme';

/** Creates styles that depend on the theme once per theme, instead of once per row. */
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
