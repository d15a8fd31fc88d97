import { join } from 'node:path';
import { type Browser, chromium, type Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';
import { measureBusyShop } from './busy-shop';
import { exportApp } from './export-app';
import { findBrowser } from './find-browser';
import { openPhonePage, slowDown, steady } from './measuring';
import { measurePages } from './page-speed';
import { main, projectDir, runExpo } from './run';
import { measureTill } from './till-speed';

const SLOWDOWN = 4;
const ROUNDS = 9;
const FIRST_VISITS = 9;
// Cheap, and the figure that scatters most.
const STARTS = 60;

// The browser keeps the compiled code of a page that it has opened several times, as a phone always has it.
const OPENINGS = 4;
const PAUSE_MS = 1500;

// By then the app has drawn its other tabs ahead.
const GLANCE_MS = 5000;

/** What a visitor of the page reads and presses. */
type Way = {
  door: string;
  arrive: string;
  first: string;
  button: string;
  next: string;
  enter?: (page: Page) => Promise<void>;
};

const APP: Way = {
  door: '/sign-in',
  arrive: 'Sign In',
  enter: (page) => signIn(page, 'owner'),
  first: 'Business Overview',
  button: 'More',
  next: 'My Profile',
};
const EMPTY_PAGE: Way = {
  door: '/',
  arrive: 'First screen',
  first: 'First screen',
  button: 'Open',
  next: 'Second screen',
};

/**
 * Runs in a page before anything else, and notes in which frame each text showed first. They come one after another, and
 * only the next is looked for: to search a large page takes long.
 */
const noteTexts = (texts: string[]) => `{
  const shown = (window.shown = {});
  let awaited = ${JSON.stringify(texts)};
  const isShown = (text) => {
    const found = document.evaluate('//*[text()="' + text + '"]', document, null, XPathResult.FIRST_ORDERED_NODE_TYPE);
    return found.singleNodeValue?.checkVisibility({ visibilityProperty: true });
  };
  requestAnimationFrame(function look() {
    const now = performance.now();
    const index = awaited.findIndex(isShown);
    if (index >= 0) {
      shown[awaited[index]] ??= now;
      awaited = awaited.slice(index + 1);
    }
    requestAnimationFrame(look);
  });
  addEventListener('click', (event) => (window.tappedAt = event.timeStamp), { capture: true });
}`;

type Shown = { shown: Record<string, number>; tappedAt: number };

/** When the text showed first, in milliseconds since the page began to load. */
const shownAt = async (page: Page, text: string): Promise<number> =>
  (await page.waitForFunction((wanted) => (window as unknown as Shown).shown[wanted] ?? 0, text)).jsonValue();

/** A start, and the time from a tap to the next screen: after a glance at the first, or as soon as the start is over. */
async function start(page: Page, way: Way, glanceMs: number): Promise<[number, number]> {
  await page.goto('/');
  const started = await shownAt(page, way.first);
  // Scrolled into view by now: the time is that of the tap alone.
  const button = page.getByRole('button', { name: way.button });
  await button.scrollIntoViewIfNeeded();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(glanceMs);
  await button.click();
  const opened = await shownAt(page, way.next);
  const tapped = await page.evaluate(() => (window as unknown as Shown).tappedAt);
  return [started, opened - tapped];
}

async function exportEmptyPage(name: string): Promise<string> {
  const outDir = join(projectDir, 'dist', name);
  await runExpo(['export', '--platform', 'web', '--output-dir', outDir], { cwd: join(__dirname, name) });
  return outDir;
}

const FIGURES = ['first visit', 'next screen, first time', 'start', 'next screen', 'next screen at once'] as const;
type Figures = Record<(typeof FIGURES)[number], number[]>;

class Site {
  readonly figures = Object.fromEntries(FIGURES.map((figure) => [figure, [] as number[]])) as Figures;
  private page!: Page;
  private constructor(
    readonly name: string,
    private readonly way: Way,
    private readonly browser: Browser,
    private readonly server: Awaited<ReturnType<typeof serve>>,
  ) {}

  static async open(name: string, staticDir: string, way: Way, browser: Browser): Promise<Site> {
    return new Site(name, way, browser, await serve({ port: 0, staticDir }));
  }

  private async newPage(): Promise<Page> {
    const page = await openPhonePage(this.browser, this.server.url);
    await page.addInitScript(noteTexts([this.way.arrive, this.way.first, this.way.next]));
    return page;
  }

  async firstVisit() {
    const page = await this.newPage();
    await slowDown(page, SLOWDOWN);
    await page.goto(this.way.door);
    this.figures['first visit'].push(await shownAt(page, this.way.arrive));
    await this.way.enter?.(page);
    const [, next] = await start(page, this.way, GLANCE_MS);
    this.figures['next screen, first time'].push(next);
    await page.context().close();
  }

  async settleIn() {
    this.page = await this.newPage();
    await this.way.enter?.(this.page);
    for (let opening = 0; opening < OPENINGS; opening++) {
      await this.page.goto('/');
      await shownAt(this.page, this.way.first);
      await this.page.waitForTimeout(PAUSE_MS);
    }
    await slowDown(this.page, SLOWDOWN);
  }

  async visit() {
    const [started, next] = await start(this.page, this.way, GLANCE_MS);
    const [startedAgain, atOnce] = await start(this.page, this.way, 0);
    this.figures.start.push(started, startedAgain);
    this.figures['next screen'].push(next);
    this.figures['next screen at once'].push(atOnce);
  }

  async startOnce() {
    await this.page.goto('/');
    this.figures.start.push(await shownAt(this.page, this.way.first));
    // The next page that starts finds this one at rest.
    await this.page.waitForLoadState('networkidle');
    await this.page.goto('about:blank');
  }

  /** The last visit: counting slows the page down. */
  async countModules(): Promise<number> {
    await this.page.addInitScript({ path: join(__dirname, 'count-modules.js') });
    await this.page.goto('/');
    await shownAt(this.page, this.way.first);
    return this.page.evaluate(() => (window as unknown as { modules: number }).modules);
  }

  close = () => this.server.close();
}

function tell(what: string, table: Record<string, object>) {
  console.log(`\nMilliseconds ${what}, by the quickest quarter of the rounds`);
  console.table(table);
}

main(async () => {
  const app = await exportApp('preview', 'web');
  const browser = await chromium.launch({ executablePath: await findBrowser() });
  const sites = [
    await Site.open('app', app, APP, browser),
    await Site.open('empty page with the router', await exportEmptyPage('empty-page-with-router'), EMPTY_PAGE, browser),
    await Site.open('empty page', await exportEmptyPage('empty-page'), EMPTY_PAGE, browser),
  ];
  // In turns, so that whatever else the machine does meanwhile slows down all of them alike.
  for (let round = 0; round < FIRST_VISITS; round++) for (const site of sites) await site.firstVisit();
  for (const site of sites) await site.settleIn();
  for (let round = 0; round < ROUNDS; round++) for (const site of sites) await site.visit();
  for (let round = 0; round < STARTS; round++) for (const site of sites) await site.startOnce();
  const modules: Record<string, number> = {};
  for (const site of sites) {
    modules[site.name] = await site.countModules();
    await site.close();
  }
  const table: Record<string, Record<string, number>> = {};
  for (const { name, figures } of sites) {
    for (const [figure, times] of Object.entries(figures)) {
      table[figure] = { ...table[figure], [name]: Math.round(steady(times)) };
    }
  }
  // Each table at once: what is measured later may fail.
  tell(`in a browser slowed down ${SLOWDOWN} times`, { ...table, 'modules run by a start': modules });

  const till: Record<string, Awaited<ReturnType<typeof measureTill>>> = {};
  for (const slowdown of [1, SLOWDOWN]) {
    for (const variants of [100, 10_000]) {
      const name = `${variants} variants${slowdown > 1 ? `, slowed down ${slowdown} times` : ''}`;
      till[name] = await measureTill(browser, app, variants, slowdown);
    }
  }
  tell('at the till until the answer is drawn', till);
  tell(
    `until a page shows that was opened before, slowed down ${SLOWDOWN} times`,
    await measurePages(browser, app, SLOWDOWN),
  );
  tell(
    `from a long list to one of its entries and back, slowed down ${SLOWDOWN} times`,
    await measureBusyShop(browser, app, SLOWDOWN),
  );
  await browser.close();
});
