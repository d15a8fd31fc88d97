interface Timer {
  at: number;
  /** The interval of repeating timers. */
  every?: number;
  work: () => void;
}

/** The phone's time. It passes only by `advance`, which jumps to the next timer, so that no test has to wait. */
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
    /** Runs the next timer that is due before `until`, or moves the time to `until`. */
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
