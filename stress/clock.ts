import { dayMs } from '../dev-backend/core/days';

/** Work of the backend that takes real time: the played time stands still meanwhile. */
let underWay = 0;

export async function inRealTime<Result>(work: () => Promise<Result>): Promise<Result> {
  underWay += 1;
  try {
    return await work();
  } finally {
    underWay -= 1;
  }
}

/** Of the played time. */
export const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

const turn = () => new Promise<void>((resolve) => setImmediate(resolve));

export const beginDay = () =>
  jest.useFakeTimers({
    now: Date.parse('2026-12-23T08:00:00Z'),
    doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick', 'performance', 'hrtime'],
  });

export function endDay() {
  jest.clearAllTimers();
  jest.useRealTimers();
}

/** Plays the time, timer after timer, until the work is done: hours take a moment, and the order is always the same. */
export async function playTime(work: Promise<unknown>): Promise<void> {
  const closing = Date.now() + dayMs;
  let isOver = false;
  const over = () => {
    isOver = true;
  };
  work.then(over, over);
  while (!isOver) {
    do for (let turns = 0; turns < 4; turns++) await turn();
    while (underWay > 0);
    if (isOver) break;
    if (!jest.getTimerCount() || Date.now() > closing)
      throw new Error('Somebody waits for something that never comes.');
    jest.advanceTimersToNextTimer();
  }
  await work;
}
