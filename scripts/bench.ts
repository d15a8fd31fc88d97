import { join } from 'node:path';
import { type Browser, chromium, type Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { exportApp } from './export-app';
import { findBrowser } from './find-browser';
import { main, projectDir, run } from './run';
import { measureTill, median } from './till-speed';

const SLOWDOWN = 4;
const ROUNDS = 7;

// By then the app has drawn its other tabs ahead.
const GLANCE_MS = 5000;

/**
 * The first visit, a start with what the browser holds by then, and the next screen, opened after a glance at the first
 * and, at another start, at once: milliseconds of each.
 */
type Visit = (page: Page) => Promise<number[]>;

/** When the text showed first, in milliseconds since the page began to load. */
async function shownAt(page: Page, text: string): Promise<number> {
  const look = (wanted: string) => {
    const found = document.evaluate(`//*[text()="${wanted}"]`, document, null, XPathResult.FIRST_ORDERED_NODE_TYPE);
    const element = found.singleNodeValue as HTMLElement | null;
    return element?.checkVisibility({ visibilityProperty: true }) ? performance.now() : 0;
  };
  return (await page.waitForFunction(look, text, { polling: 'raf' })).jsonValue();
}

/** The time from a tap on a button to the text that it leads to, once the start is over. */
async function timeToOpen(page: Page, button: string, text: string, glanceMs = 0): Promise<number> {
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(glanceMs);
  await page.evaluate(() => {
    addEventListener('click', (event) => Object.assign(window, { tappedAt: event.timeStamp }), { capture: true });
  });
  // Looks from before the tap on: the end of it is told only when all that follows it is done.
  const opened = shownAt(page, text);
  await page.getByRole('button', { name: button }).click();
  return (await opened) - (await page.evaluate(() => (window as unknown as { tappedAt: number }).tappedAt));
}

const visitApp: Visit = async (page) => {
  await page.goto('/sign-in');
  const firstVisit = await shownAt(page, 'Sign In');
  await signIn(page, 'owner');
  await page.reload();
  const start = await shownAt(page, 'Business Overview');
  const next = await timeToOpen(page, 'More', 'My Profile', GLANCE_MS);
  await page.goto('/');
  await shownAt(page, 'Business Overview');
  return [firstVisit, start, next, await timeToOpen(page, 'More', 'My Profile')];
};

const visitEmptyPage: Visit = async (page) => {
  await page.goto('/');
  const firstVisit = await shownAt(page, 'First screen');
  await page.reload();
  const start = await shownAt(page, 'First screen');
  const next = await timeToOpen(page, 'Open', 'Second screen', GLANCE_MS);
  await page.goto('/');
  await shownAt(page, 'First screen');
  return [firstVisit, start, next, await timeToOpen(page, 'Open', 'Second screen')];
};

async function exportEmptyPage(name: string): Promise<string> {
  const outDir = join(projectDir, 'dist', name);
  const env = { EXPO_OFFLINE: '1', CI: '1', EXPO_NO_TELEMETRY: '1' };
  await run('expo', ['export', '--platform', 'web', '--output-dir', outDir], { cwd: join(__dirname, name), env });
  return outDir;
}

type Site = { name: string; visit: Visit; url: string; close: () => Promise<void>; visits: number[][] };

async function openSite(name: string, staticDir: string, visit: Visit): Promise<Site> {
  const { url, close } = await serve({ port: 0, staticDir });
  return { name, visit, url, close, visits: [] };
}

/** One visit with a new browser profile. */
async function visitOnce(browser: Browser, { url, visit }: Site): Promise<number[]> {
  const context = await browser.newContext({ baseURL: url, viewport: { width: 360, height: 740 } });
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const figures = await visit(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await page.addInitScript({ path: join(__dirname, 'count-modules.js') });
  await page.reload();
  await page.waitForLoadState('networkidle');
  figures.push(await page.evaluate(() => (window as unknown as { modules: number }).modules));
  await context.close();
  return figures;
}

main(async () => {
  const app = await exportApp('preview', 'web');
  const sites = [
    await openSite('app', app, visitApp),
    await openSite('empty page with the router', await exportEmptyPage('empty-page-with-router'), visitEmptyPage),
    await openSite('empty page', await exportEmptyPage('empty-page'), visitEmptyPage),
  ];
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  // In turns, so that whatever else the machine does meanwhile slows down all of them alike.
  for (let round = 0; round < ROUNDS; round++) {
    for (const site of sites) site.visits.push(await visitOnce(browser, site));
  }
  for (const site of sites) await site.close();
  const till: Record<string, Awaited<ReturnType<typeof measureTill>>> = {};
  for (const slowdown of [1, SLOWDOWN]) {
    for (const variants of [100, 10_000]) {
      const name = `${variants} variants${slowdown > 1 ? `, slowed down ${slowdown} times` : ''}`;
      till[name] = await measureTill(browser, app, variants, slowdown);
    }
  }
  await browser.close();

  console.log(`\nMilliseconds in a browser slowed down ${SLOWDOWN} times, medians of ${ROUNDS} visits`);
  const figures = [
    'first visit',
    'start, signed in',
    'next screen',
    'next screen at once',
    'modules run by a start',
  ].map((figure, index) => {
    const columns = sites.map(({ name, visits }) => [
      name,
      Math.round(median(visits.map((visit) => visit[index] ?? 0))),
    ]);
    return [figure, Object.fromEntries(columns)];
  });
  console.table(Object.fromEntries(figures));
  console.log('\nMilliseconds at the till until the answer is drawn');
  console.table(till);
});
