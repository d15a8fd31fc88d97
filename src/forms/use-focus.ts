import { useState } from 'react';

/** Lets a box show the focus of the input inside it. */
export function useFocus() {
  const [isFocused, setIsFocused] = useState(false);
  return { isFocused, onFocus: () => setIsFocused(true), onBlur: () => setIsFocused(false) };
}

/** Hides the browser's own focus ring on that input. */
export const NO_RING = { outlineStyle: 'solid', outlineWidth: 0 } as const;
