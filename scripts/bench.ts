import { join } from 'node:path';
import { type Browser, chromium, type Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { exportApp } from './export-app';
import { findBrowser } from './find-browser';
import { main, projectDir, run } from './run';

const SLOWDOWN = 4;
const ROUNDS = 5;

/** When the text showed first, in milliseconds since the page began to load. */
async function shownAt(page: Page, text: string): Promise<number> {
  const look = (wanted: string) => {
    const found = document.evaluate(`//*[text()="${wanted}"]`, document, null, XPathResult.FIRST_ORDERED_NODE_TYPE);
    return (found.singleNodeValue as HTMLElement | null)?.checkVisibility() ? performance.now() : 0;
  };
  return (await page.waitForFunction(look, text, { polling: 'raf' })).jsonValue();
}

/** The time from a tap on a button to the text that it leads to. */
async function timeToOpen(page: Page, button: string, text: string): Promise<number> {
  await page.evaluate(() => {
    addEventListener('click', (event) => Object.assign(window, { tappedAt: event.timeStamp }), { capture: true });
  });
  await page.getByRole('button', { name: button }).click();
  const opened = await shownAt(page, text);
  return opened - (await page.evaluate(() => (window as unknown as { tappedAt: number }).tappedAt));
}

async function visitApp(page: Page): Promise<number[]> {
  await page.goto('/sign-in');
  const firstStart = await shownAt(page, 'Sign In');
  await signIn(page, 'owner');
  await page.reload();
  const start = await shownAt(page, 'My Profile');
  return [firstStart, start, await timeToOpen(page, 'Open app settings', 'App Settings')];
}

async function visitEmptyPage(page: Page): Promise<number[]> {
  await page.goto('/');
  const firstStart = await shownAt(page, 'First screen');
  await page.reload();
  const start = await shownAt(page, 'First screen');
  return [firstStart, start, await timeToOpen(page, 'Open', 'Second screen')];
}

/** The median of each figure over some visits, each with a new browser profile. */
async function measure(browser: Browser, staticDir: string, visit: typeof visitApp): Promise<number[]> {
  const server = await serve({ port: 0, staticDir });
  const visits: number[][] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const context = await browser.newContext({ baseURL: server.url, viewport: { width: 360, height: 740 } });
    const page = await context.newPage();
    const devTools = await context.newCDPSession(page);
    await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
    visits.push(await visit(page));
    await context.close();
  }
  await server.close();
  const median = (values: number[]) => values.sort((a, b) => a - b)[ROUNDS >> 1] ?? 0;
  return (visits[0] ?? []).map((_, index) => median(visits.map((figures) => figures[index] ?? 0)));
}

async function exportEmptyPage(): Promise<string> {
  const outDir = join(projectDir, 'dist', 'empty-page');
  const cwd = join(__dirname, 'empty-page');
  await run('expo', ['export', '--platform', 'web', '--output-dir', outDir], {
    cwd,
    env: { EXPO_OFFLINE: '1', CI: '1' },
  });
  return outDir;
}

main(async () => {
  const folders = [await exportApp('preview', 'web'), await exportEmptyPage()] as const;
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const app = await measure(browser, folders[0], visitApp);
  const emptyPage = await measure(browser, folders[1], visitEmptyPage);
  await browser.close();

  console.log(`\nMilliseconds in a browser slowed down ${SLOWDOWN} times, medians of ${ROUNDS} visits`);
  const figures = ['first visit', 'start, signed in', 'next screen'].map((name, index) => [
    name,
    { app: Math.round(app[index] ?? 0), 'empty page': Math.round(emptyPage[index] ?? 0) },
  ]);
  console.table(Object.fromEntries(figures));
});
