import { useRef } from 'react';
import type { TextInput } from 'react-native';

type Focusable = Pick<TextInput, 'focus'>;

/** For fields that are filled in one after the other: the key at the end of one leads to the next, not out of them. */
export function useNextField(count: number) {
  const fields = useRef<(Focusable | null)[]>([]);
  return Array.from({ length: count }, (_, index) => ({
    ref: (field: Focusable | null) => {
      fields.current[index] = field;
    },
    ...(index < count - 1 && {
      returnKeyType: 'next' as const,
      submitBehavior: 'submit' as const,
      onSubmitEditing: () => fields.current[index + 1]?.focus(),
    }),
  }));
}
