import { useState } from 'react';

/** For a box that shows by its border that the input inside it has the focus. */
export function useFocus() {
  const [isFocused, setIsFocused] = useState(false);
  return { isFocused, onFocus: () => setIsFocused(true), onBlur: () => setIsFocused(false) };
}

/** Such an input draws no focus ring of its own in a browser. */
export const NO_RING = { outlineStyle: 'solid', outlineWidth: 0 } as const;
