import { READING_MS } from '@/old/reading-time';

/** Lets the moments after a write, in which a second tap does nothing, or others last until the test ends them. */
export function holdReadingMoment(lastingMs = READING_MS): () => void {
  const ends: (() => void)[] = [];
  const startTimer = globalThis.setTimeout;
  const timers = jest
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((end: () => void, ms?: number) =>
      ms === lastingMs ? ends.push(end) : startTimer(end, ms)) as typeof setTimeout);
  return () => {
    timers.mockRestore();
    for (const end of ends) end();
  };
}
