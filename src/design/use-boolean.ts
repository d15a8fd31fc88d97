import { useState } from 'react';

/** What a dialog needs of the flag below. */
export type OpenFlag = { value: unknown; onFalse: () => void };

/**
 * The open flag of a dialog, sheet or menu with its handlers. `setValue` also takes what is open, such as the id of
 * the row whose menu shows.
 */
export function useBoolean<T = boolean>(initial?: unknown) {
  const [value, setValue] = useState<T | boolean>(Boolean(initial));
  const onTrue = () => setValue(true);
  const onFalse = () => setValue(false);
  const onToggle = () => setValue((latest) => !latest);
  return { value, setValue: (next: T | boolean) => setValue(() => next), onTrue, onFalse, onToggle };
}
