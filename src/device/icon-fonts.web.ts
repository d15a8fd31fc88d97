import type { IconFont } from './icon-fonts';

// The font library keeps its rules in the element of this name, and takes a font that it finds there for loaded.
const STYLE_ID = 'expo-generated-fonts';

const isReady = () => true;
const subscribe = () => () => undefined;

/** A browser is only told where the font lies: it leaves out the signs for as long as it loads. */
export function openIconFont(font: IconFont) {
  const style = document.getElementById(STYLE_ID) ?? document.createElement('style');
  style.id = STYLE_ID;
  const rules = Object.entries(font).map(
    ([family, url]) => `@font-face{font-family:"${family}";src:url("${url}");font-display:block}`,
  );
  style.append(...rules);
  document.head.append(style);
  return { isReady, subscribe };
}
