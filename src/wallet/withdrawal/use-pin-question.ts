import { useEffect, useState } from 'react';

type Answer = (pin?: string) => void;

/** Lets a `PinModal` be awaited like any other question. Only the first answer counts, however often one is given. */
export function usePinQuestion() {
  const [answer, setAnswer] = useState<Answer>();
  // Whoever leaves the page gives none.
  useEffect(() => () => answer?.(), [answer]);
  return {
    isAsked: answer !== undefined,
    ask: () => new Promise<string | undefined>((resolve) => setAnswer(() => resolve)),
    answer: (pin?: string) => {
      answer?.(pin);
      setAnswer(undefined);
    },
  };
}
