import { useRef } from 'react';
import type { TextInput } from 'react-native';

type Focusable = Pick<TextInput, 'focus'>;

/** For fields that are filled in one after the other: the keyboard's "next" key leads to the following one. */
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
