const isReady = () => true;
const subscribe = () => () => undefined;

/**
 * A browser is only told where the font lies: it leaves out the signs for as long as it loads. Each font has an element
 * of its own: one more in the same would make the browser load all of them anew, and every sign vanish for a moment.
 */
export function openIconFont(family: string, file: number | string) {
  const style = document.createElement('style');
  style.append(`@font-face{font-family:"${family}";src:url("${file}");font-display:block}`);
  document.head.append(style);
  return { isReady, subscribe };
}
