import { READING_MS } from '@/core/use-hold-true';

/** Lets the moments after a write, in which a second tap does nothing, last until the test ends them. */
export function holdReadingMoment(): () => void {
  const ends: (() => void)[] = [];
  const startTimer = globalThis.setTimeout;
  const timers = jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((end: () => void, ms?: number) =>
      ms === READING_MS ? ends.push(end) : startTimer(end, ms)) as typeof setTimeout);
  return () => {
    timers.mockRestore();
    for (const end of ends) end();
  };
}
