import { createStrayTapCheck } from './double-tap';

const BUTTON = {};
const NEXT_PAGE = {};

test.each([
  ['twice on one button', { atMs: 60, control: BUTTON }, false],
  ['on what the first tap has opened', { atMs: 60, control: NEXT_PAGE }, true],
  ['later, on what the first tap has opened', { atMs: 210, control: NEXT_PAGE }, false],
  ['with another finger elsewhere', { atMs: 60, control: NEXT_PAGE, x: 200 }, false],
])('a second tap %s', (_, second, isIgnored) => {
  const isStray = createStrayTapCheck();
  expect(isStray({ atMs: 0, x: 20, y: 20, control: BUTTON })).toBe(false);
  expect(isStray({ x: 22, y: 20, ...second })).toBe(isIgnored);
});
