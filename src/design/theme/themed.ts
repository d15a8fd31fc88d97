import type { AppTheme } from '@/design/theme/theme';

/** Creates styles that depend on the theme once per theme, instead of once per row. */
export function themed<Styles>(createStyles: (theme: AppTheme) => Styles) {
  const cache = new WeakMap<AppTheme, Styles>();
  return (theme: AppTheme): Styles => {
    const known = cache.get(theme);
    if (known) return known;
    const styles = createStyles(theme);
    cache.set(theme, styles);
    return styles;
  };
}
