import { startTransition, useState } from 'react';

/** For what is looked for in a long list: each key shows at once, and the list follows when there is time. */
export function useTyped(text: string, onChange: (text: string) => void) {
  const [typed, setTyped] = useState(text);
  const type = (next: string) => {
    setTyped(next);
    startTransition(() => onChange(next));
  };
  return [typed, type] as const;
}
