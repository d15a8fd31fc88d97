import { startTransition, useState } from 'react';

/** For the search field of a long list: the field shows each letter at once, and the list follows. */
export function useTyped(text: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState(text);
  const type = (next: string) => {
    setTyped(next);
    startTransition(() => onChange(next));
  };
  return [typed, type] as const;
}
