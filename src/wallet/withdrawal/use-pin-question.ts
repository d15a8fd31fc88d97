import { useEffect, useRef, useState } from 'react';

type Answer = (pin?: string) => void;

/** Lets a `PinModal` be awaited like any other question. Only the first answer counts, however often one is given. */
export function usePinQuestion() {
  const [answer, setAnswer] = useState<Answer>();
  const isLeft = useRef(false);
  // Whoever leaves the page gives none, and can't be asked any more.
  useEffect(() => () => answer?.(), [answer]);
  useEffect(
    () => () => {
      isLeft.current = true;
    },
    [],
  );
  return {
    isAsked: answer !== undefined,
    ask: () =>
      new Promise<string | undefined>((resolve) => (isLeft.current ? resolve(undefined) : setAnswer(() => resolve))),
    answer: (pin?: string) => {
      answer?.(pin);
      setAnswer(undefined);
    },
  };
}
