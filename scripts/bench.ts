import { join, relative } from 'node:path';
import { type Browser, chromium, type Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { exportApp } from './export-app';
import { findBrowser } from './find-browser';
import { main, projectDir, runExpo } from './run';

/** The browser runs this many times slower than the machine, about as fast as a cheap phone. */
const SLOWDOWN = 4;
const ROUNDS = 8;
/** As long as somebody looks at the first page before they press. */
const GLANCE_MS = 4000;

type Texts = { first: string; button: string; next: string };
const APP: Texts = { first: 'Business Overview', button: 'More', next: 'My Profile' };
const EMPTY_PAGE: Texts = { first: 'First screen', button: 'Open', next: 'Second screen' };

/** Runs in each page. Records when each text shows first, and the time from each key to the next drawing. */
const measure = ({ first, next }: Texts) => `{
  const shown = (window.shown = {});
  const keys = (window.keys = []);
  const isShown = (text) =>
    document
      .evaluate('//*[text()="' + text + '"]', document, null, XPathResult.FIRST_ORDERED_NODE_TYPE)
      .singleNodeValue?.checkVisibility({ visibilityProperty: true });
  requestAnimationFrame(function look() {
    const text = ${JSON.stringify([first, next])}.find((text) => !shown[text]);
    if (text && isShown(text)) shown[text] = performance.now();
    requestAnimationFrame(look);
  });
  addEventListener('click', (event) => (window.pressedAt = event.timeStamp), { capture: true });
  addEventListener('keydown', ({ timeStamp }) => requestAnimationFrame(() =>
    scheduler.postTask(() => keys.push(performance.now() - timeStamp), { priority: 'user-blocking' })
  ), { capture: true });
}`;
type Measured = { shown: Record<string, number>; keys: number[]; pressedAt: number };

const shownAt = async (page: Page, text: string): Promise<number> =>
  (await page.waitForFunction((wanted) => (window as unknown as Measured).shown[wanted] ?? 0, text)).jsonValue();

/** Starts the site and, after a glance, opens its next screen. */
async function startAndPress(page: Page, { first, button, next }: Texts) {
  await page.goto('/');
  const start = await shownAt(page, first);
  await page.waitForTimeout(GLANCE_MS);
  await page.getByRole('button', { name: button }).click();
  const opened = await shownAt(page, next);
  return { start, press: opened - (await page.evaluate(() => (window as unknown as Measured).pressedAt)) };
}

/** The time of each key in the till's search. */
async function search(page: Page): Promise<number[]> {
  await page.goto('/org/pos');
  await page.getByPlaceholder('Search products').click();
  await page.waitForLoadState('networkidle');
  for (const key of 'sneakers') await page.keyboard.press(key, { delay: 150 });
  return page.evaluate(() => (window as unknown as Measured).keys);
}

async function visit(browser: Browser, baseURL: string, texts: Texts): Promise<Record<string, number[]>> {
  const page = await browser.newPage({ baseURL, viewport: { width: 360, height: 740 } });
  if (texts === APP) await signIn(page, 'owner');
  await page.addInitScript(measure(texts));
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const first = await startAndPress(page, texts);
  // After a few starts, the browser keeps the compiled code, as a phone always has it.
  for (let start = 0; start < 2; start++) await startAndPress(page, texts);
  const later = [await startAndPress(page, texts), await startAndPress(page, texts)];
  const searching = texts === APP && { "a key in the till's search": await search(page) };
  await page.close();
  return {
    start: later.map(({ start }) => start),
    'next screen, first time': [first.press],
    'next screen, later': later.map(({ press }) => press),
    ...searching,
  };
}

/** Measures the app beside an empty page with the same router. Folders of older exports can be named to compare. */
main(async () => {
  const emptyDir = join(projectDir, 'dist', 'empty-page');
  await runExpo(['export', '--platform', 'web', '--output-dir', emptyDir], { cwd: join(__dirname, 'empty-page') });
  const appDir = await exportApp('preview', 'web');
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const quickest: Record<string, Record<string, number>> = {};
  // In turns, so that other programs slow down all sites alike.
  for (let round = 0; round < ROUNDS; round++) {
    for (const dir of [appDir, ...process.argv.slice(2), emptyDir]) {
      const server = await serve({ port: 0, staticDir: dir });
      const times = await visit(browser, server.url, dir === emptyDir ? EMPTY_PAGE : APP);
      await server.close();
      for (const [figure, taken] of Object.entries(times)) {
        const site = relative(projectDir, dir);
        const before = quickest[figure]?.[site] ?? Number.POSITIVE_INFINITY;
        quickest[figure] = { ...quickest[figure], [site]: Math.round(Math.min(before, ...taken)) };
      }
    }
  }
  // Other programs only ever add time, so that the quickest of all is the steadiest figure.
  console.log(`Milliseconds in a browser slowed down ${SLOWDOWN} times, the quickest of ${ROUNDS} rounds`);
  console.table(quickest);
  process.exit(0);
});
