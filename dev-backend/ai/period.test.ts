/** @jest-environment node */
import dayjs from 'dayjs';
import { periodAt } from './period';
import { wordsOf } from './words';

// Today is fixed at Thursday, 24 December 2026, and names resolve to the latest day or month that
// has begun: "December 31st" falls in 2025, and "last Thursday" goes back seven days, not zero.
test.each([
  ['sales last week', '2026-12-13', '2026-12-19'],
  ['this week', '2026-12-20', '2026-12-24'],
  ['and last month?', '2026-11-01', '2026-11-30'],
  ['this year so far', '2026-01-01', '2026-12-24'],
  ['in the past three weeks', '2026-12-04', '2026-12-24'],
  ['not sold in the last month', '2026-11-25', '2026-12-24'],
  ['over the past week', '2026-12-18', '2026-12-24'],
  ['on Monday', '2026-12-21', '2026-12-21'],
  ['last Thursday', '2026-12-17', '2026-12-17'],
  ['on 5 December', '2026-12-05', '2026-12-05'],
  ['December 31st', '2025-12-31', '2025-12-31'],
  ['last december', '2025-12-01', '2025-12-31'],
  ['in March', '2026-03-01', '2026-03-31'],
  ['and in december?', '2026-12-01', '2026-12-24'],
  ['december sales', '2026-12-01', '2026-12-24'],
  ['sales of the day before yesterday', '2026-12-22', '2026-12-22'],
  ['what did I sell 3 days ago', '2026-12-21', '2026-12-21'],
  ['since Monday', '2026-12-21', '2026-12-24'],
  ['sales from 1 to 10 december', '2026-12-01', '2026-12-10'],
  ['between October and November', '2026-10-01', '2026-11-30'],
  ['monday till wednesday', '2026-12-21', '2026-12-23'],
  ['between monday and thursday', '2026-12-21', '2026-12-24'],
  ['may I sell in market street?', undefined, undefined],
])('%s', (question, first, last) => {
  const words = wordsOf(question);
  // Days may stand anywhere in a sentence, so reading is tried from each word onwards and the
  // earliest success counts; without one, both ends stay undefined.
  const found = words.flatMap((_, at) => periodAt(words.slice(at).join(' '), dayjs('2026-12-24')) ?? [])[0];
  expect([found?.period.first, found?.period.last]).toEqual([first, last]);
});

// The latest Saturday, the 19th, precedes Monday the 21st. Day 31 rolls over into the next month,
// so its number no longer matches and the reading gives null.
test.each(['from monday to saturday', '31 february', 'from 30 to 31 november'])('there are no days %s', (text) => {
  expect(periodAt(text, dayjs('2026-12-24'))).toBeNull();
});
