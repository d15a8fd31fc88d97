import type { Browser, Page } from '@playwright/test';
import { serve } from '../dev-backend/serve';
import { signIn } from '../e2e/journey';

const ROUNDS = 9;
const TYPED = 'sneakers';
const SALE_PAGE = 'How many units are you selling?';

export const median = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1] ?? 0;
const rounded = (time = 0) => Math.round(time * 10) / 10;

/** Notes how long each event of this kind takes until the browser has drawn what came of it; with a text, until that shows. */
function watchPage([event, text]: [string, string]) {
  const times: number[] = [];
  Object.assign(window, { times });
  const isDrawn = () =>
    !text ||
    [...document.querySelectorAll('[dir=auto]')].some((node) => node.textContent === text && node.checkVisibility());
  const look = (since: number) => {
    requestAnimationFrame(() => {
      if (!isDrawn()) return look(since);
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => times.push(performance.now() - since);
      port2.postMessage(null);
    });
  };
  addEventListener(event, ({ timeStamp }) => look(timeStamp), { capture: true, once: text !== '' });
}

const timesOf = (page: Page, count: number) =>
  page
    .waitForFunction((wanted) => {
      const { times } = window as unknown as { times: number[] };
      return times.length >= wanted && times;
    }, count)
    .then((times) => times.jsonValue() as Promise<number[]>);

/** How long after this press the text shows. */
export async function timeOfPress(page: Page, press: () => Promise<void>, text: string): Promise<number> {
  // What runs these scripts wraps each named function in a call of this.
  await page.evaluate('window.__name = (made) => made');
  await page.evaluate(watchPage, ['click', text] as [string, string]);
  await press();
  return (await timesOf(page, 1))[0] ?? 0;
}

/** A key in the till's search, and the way from a product to its sale page once the app has seen that product. */
export async function measureTill(browser: Browser, staticDir: string, variants: number, slowdown: number) {
  const { url, close } = await serve({ port: 0, staticDir, variants });
  const context = await browser.newContext({ baseURL: url, viewport: { width: 360, height: 740 } });
  const page = await context.newPage();
  await signIn(page, 'cashier');
  await page.getByRole('tab', { name: 'Sell' }).click();
  const search = page.getByPlaceholder('Search products');
  await search.click();
  await page.waitForLoadState('networkidle');
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });

  // What runs these scripts wraps each named function in a call of this.
  await page.evaluate('window.__name = (made) => made');
  await page.evaluate(watchPage, ['keydown', ''] as [string, string]);
  for (const key of TYPED) await page.keyboard.press(key, { delay: 150 });
  const keys = await timesOf(page, TYPED.length);

  await search.fill('');
  const product = page.getByRole('button', { name: /dress/i }).first();
  const open = async () => {
    const time = await timeOfPress(page, () => product.click(), SALE_PAGE);
    await page.waitForLoadState('networkidle');
    await page.goBack();
    await product.waitFor();
    return time;
  };
  await open();
  const taps: number[] = [];
  for (let round = 0; round < ROUNDS; round++) taps.push(await open());
  await context.close();
  await close();
  return {
    'key, median': rounded(median(keys)),
    'key, worst': rounded(Math.max(...keys)),
    'product to its sale page': rounded(median(taps)),
  };
}
