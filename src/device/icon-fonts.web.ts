import type { IconFont } from './icon-fonts';

// The component kit draws a few signs of this set through the font library, which keeps its rules in the element of
// this name, and takes a font that it finds there for loaded.
const KIT_FAMILY = 'material-community';
const LIBRARY_STYLE_ID = 'expo-generated-fonts';

const isReady = () => true;
const subscribe = () => () => undefined;

/**
 * A browser is only told where the font lies: it leaves out the signs for as long as it loads. Each font has an element
 * of its own: one more in the same would make the browser load all of them anew, and every sign vanish for a moment.
 */
export function openIconFont(font: IconFont) {
  const style = document.createElement('style');
  if (KIT_FAMILY in font) style.id = LIBRARY_STYLE_ID;
  const rules = Object.entries(font).map(
    ([family, url]) => `@font-face{font-family:"${family}";src:url("${url}");font-display:block}`,
  );
  style.append(...rules);
  document.head.append(style);
  return { isReady, subscribe };
}
