import { join } from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { exportApp } from './export-app';
import { findBrowser } from './find-browser';
import { main, projectDir, runExpo } from './run';

/** The browser runs this many times slower than the machine, about as fast as a cheap phone. */
const SLOWDOWN = 4;
const ROUNDS = 12;

type Site = { name: string; dir: string; first: string; button: string; next: string; isApp?: boolean };
const APP = { first: 'Business Overview', button: 'More', next: 'My Profile', isApp: true };
const EMPTY_PAGE = { first: 'First screen', button: 'Open', next: 'Second screen' };

/** Runs in each page: notes when a text shows first, and how long each key takes until its answer is drawn. */
const measure = (texts: string[]) => `{
  const shown = (window.shown = {});
  const keys = (window.keys = []);
  const isShown = (text) =>
    document
      .evaluate('//*[text()="' + text + '"]', document, null, XPathResult.FIRST_ORDERED_NODE_TYPE)
      .singleNodeValue?.checkVisibility({ visibilityProperty: true });
  requestAnimationFrame(function look() {
    const text = ${JSON.stringify(texts)}.find((text) => !shown[text]);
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

/** Each site has a browser of its own: in a shared one, they would push each other's compiled code out of its memory. */
async function openSite({ dir, first, next, isApp }: Site): Promise<Page> {
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const { url } = await serve({ port: 0, staticDir: dir });
  const page = await (await browser.newContext({ baseURL: url, viewport: { width: 360, height: 740 } })).newPage();
  if (isApp) await signIn(page, 'owner');
  await page.addInitScript(measure([first, next]));
  // After a few openings, the browser keeps the compiled code, as a phone always has it.
  for (let opening = 0; opening < 4; opening++) {
    await page.goto('/');
    await shownAt(page, first);
    await page.waitForTimeout(1500);
  }
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  return page;
}

/** Opens the site, then its next screen. The first opening of a screen also runs its code for the first time. */
async function startAndPress(page: Page, { first, button, next }: Site) {
  await page.goto('/');
  const start = await shownAt(page, first);
  await page.waitForLoadState('networkidle');
  const press = async () => {
    await page.evaluate(`delete window.shown[${JSON.stringify(next)}]`);
    await page.getByRole('button', { name: button }).click();
    const opened = await shownAt(page, next);
    return opened - (await page.evaluate(() => (window as unknown as Measured).pressedAt));
  };
  const firstTime = await press();
  await page.goBack();
  await page.waitForLoadState('networkidle');
  return { start, 'next screen, first time': firstTime, 'next screen, later': await press() };
}

async function typeAtTheTill(page: Page): Promise<number[]> {
  await page.goto('/org/pos');
  await page.getByPlaceholder('Search products').click();
  await page.waitForLoadState('networkidle');
  for (const key of 'sneakers') await page.keyboard.press(key, { delay: 150 });
  return page.evaluate(() => (window as unknown as Measured).keys);
}

/** Other programs only ever add time, so that the quickest quarter is steadier than the median. */
const quickQuarter = (times: number[]) =>
  Math.round(times.toSorted((a, b) => a - b)[Math.floor((times.length - 1) / 4)] ?? 0);

/** Measures the app beside an empty page with the same router. Folders of older exports can be named to compare. */
main(async () => {
  const emptyDir = join(projectDir, 'dist', 'empty-page');
  await runExpo(['export', '--platform', 'web', '--output-dir', emptyDir], { cwd: join(__dirname, 'empty-page') });
  const sites: Site[] = [
    { name: 'app', dir: await exportApp('preview', 'web'), ...APP },
    ...process.argv.slice(2).map((dir) => ({ name: dir, dir, ...APP })),
    { name: 'empty page', dir: emptyDir, ...EMPTY_PAGE },
  ];
  const pages = await Promise.all(sites.map(openSite));
  const times: Record<string, Record<string, number[]>> = {};
  const note = (figure: string, site: Site, ...taken: number[]) => {
    times[figure] ??= {};
    times[figure][site.name] = [...(times[figure][site.name] ?? []), ...taken];
  };
  // In turns, so that other programs slow down all sites alike.
  for (let round = 0; round < ROUNDS; round++) {
    for (const [index, site] of sites.entries()) {
      const page = pages[index] as Page;
      for (const [figure, time] of Object.entries(await startAndPress(page, site))) note(figure, site, time);
      if (site.isApp) note("a key in the till's search", site, ...(await typeAtTheTill(page)));
      await page.goto('about:blank');
    }
  }
  console.log(`Milliseconds in a browser slowed down ${SLOWDOWN} times, by the quickest quarter of ${ROUNDS} rounds`);
  console.table(
    Object.fromEntries(
      Object.entries(times).map(([figure, bySite]) => [
        figure,
        Object.fromEntries(Object.entries(bySite).map(([site, taken]) => [site, quickQuarter(taken)])),
      ]),
    ),
  );
  process.exit(0);
});
