const isReady = () => true;
const subscribe = () => () => undefined;

/**
 * A browser only needs the font's address, and leaves the icons out while it loads. Each font has its own style
 * element: a change of a shared one would make the browser load all fonts again.
 */
export function openIconFont(family: string, file: number | string) {
  const style = document.createElement('style');
  style.append(`@font-face{font-family:"${family}";src:url("${file}");font-display:block}`);
  document.head.append(style);
  return { isReady, subscribe };
}
