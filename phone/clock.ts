interface Timer {
  at: number;
  /** Of those that repeat. */
  every?: number;
  work: () => void;
}

/** The phone's time: it passes as fast as the app has done what is due, and stands still while an answer is awaited. */
export function createClock() {
  const start = Date.now();
  const timers = new Map<number, Timer>();
  let passed = 0;
  let count = 0;

  const clock = {
    now: () => start + passed,
    passed: () => passed,
    later(work: () => void, ms = 0, every?: number): number {
      count += 1;
      timers.set(count, { at: passed + Math.max(0, Number(ms) || 0), every, work });
      return count;
    },
    cancel: (id: number) => void timers.delete(id),
    /** Runs the next timer that is due until then, or moves the time there. */
    advance(until: number): boolean {
      let next: [number, Timer] | undefined;
      for (const entry of timers) if (entry[1].at <= until && entry[1].at < (next?.[1].at ?? Infinity)) next = entry;
      if (!next) {
        passed = Math.max(passed, until);
        return false;
      }
      const [id, timer] = next;
      passed = Math.max(passed, timer.at);
      if (timer.every === undefined) timers.delete(id);
      else timer.at = passed + timer.every;
      timer.work();
      return true;
    },
  };
  return clock;
}

export type Clock = ReturnType<typeof createClock>;
