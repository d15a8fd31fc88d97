import { useState } from 'react';

/** The part of `useBoolean` that a dialog needs. */
export type OpenFlag = { value: unknown; onFalse: () => void };

/**
 * Whether a dialog, sheet or menu is open, with its handlers. `setValue` also takes a value, such as the id of the row
 * whose menu is open.
 */
export function useBoolean<T = boolean>(initial?: unknown) {
  const [value, setValue] = useState<T | boolean>(Boolean(initial));
  const onTrue = () => setValue(true);
  const onFalse = () => setValue(false);
  const onToggle = () => setValue((latest) => !latest);
  return { value, setValue: (next: T | boolean) => setValue(() => next), onTrue, onFalse, onToggle };
}
