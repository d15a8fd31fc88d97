import type { Browser, Page } from '@playwright/test';

/**
 * What the quickest quarter of the rounds took at most. Whatever else a machine does only ever adds time, and most to the
 * longest piece of work: a median changes with it from run to run.
 */
export const steady = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor((times.length - 1) / 4)] ?? 0;

/** A page as large as a small phone, with a browser profile of its own. */
export async function openPhonePage(browser: Browser, baseURL: string): Promise<Page> {
  const context = await browser.newContext({ baseURL, viewport: { width: 360, height: 740 } });
  return context.newPage();
}

export async function slowDown(page: Page, rate: number) {
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate });
}

/**
 * Runs in the page: notes how long each event of this kind takes until the browser has drawn what came of it; with a
 * text, until that shows.
 */
function noteTimes([event, text]: [string, string]) {
  const times: number[] = [];
  Object.assign(window, { times });
  const isDrawn = () =>
    !text ||
    [...document.querySelectorAll('[dir=auto]')].some((node) => node.textContent === text && node.checkVisibility());
  const look = (since: number) => {
    requestAnimationFrame(() => {
      if (!isDrawn()) return look(since);
      // Right after this frame, before whatever else waits for its turn.
      scheduler.postTask(() => times.push(performance.now() - since), { priority: 'user-blocking' });
    });
  };
  addEventListener(event, ({ timeStamp }) => look(timeStamp), { capture: true, once: text !== '' });
}

export async function watch(page: Page, event: string, text = '') {
  // What runs these scripts wraps each named function in a call of this.
  await page.evaluate('window.__name = (made) => made');
  await page.evaluate(noteTimes, [event, text] as [string, string]);
}

/** The times noted since the last `watch`, once there are this many. */
export const timesOf = (page: Page, count: number) =>
  page
    .waitForFunction((wanted) => {
      const { times } = window as unknown as { times: number[] };
      return times.length >= wanted && times;
    }, count)
    .then((times) => times.jsonValue() as Promise<number[]>);

/** How long after this press the text shows. */
export async function timeOfPress(page: Page, press: () => Promise<void>, text: string): Promise<number> {
  await watch(page, 'click', text);
  await press();
  return (await timesOf(page, 1))[0] ?? 0;
}
