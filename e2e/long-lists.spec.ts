/*
 * Adds up the bytes that the backend sends while hours pass in an app with 4000 variants and 2000
 * extra customers. The wrapped `fetch` counts into `sent`, which is set to zero before each
 * stretch that is measured. `passAnHour` drives the page's clock and `sellTo` makes a sale, so the
 * sums show whether a long list was loaded again without need.
 */
import type { Page, Request } from '@playwright/test';
import { button, expect, field, seen, settle, signIn, tab, test } from './journey';

const MAIN = 101;
const STEP_MS = 300_000;
/** More than the calls of an hour, and less than one long list. */
const FEW_BYTES = 100_000;

test.use({ backend: { variants: 4000 } });

/** Lets an hour pass, in steps that are long enough for each repeated call. */
async function passAnHour(page: Page) {
  const underWay = new Set<Request>();
  const end = (request: Request) => underWay.delete(request);
  page
    .on('request', (request) => underWay.add(request))
    .on('requestfinished', end)
    .on('requestfailed', end);
  // 12 steps of 300,000 ms make one hour.
  for (let step = 0; step < 12; step += 1) {
    // The wait begins before the clock jumps, or a quick response could be missed.
    const news = page.waitForResponse(/unread-count/);
    await page.clock.fastForward(STEP_MS);
    await news;
    // Other calls of this step must end too, so that their bytes are counted before the next jump.
    await expect.poll(() => underWay.size, { intervals: [50] }).toBe(0);
  }
}

async function sellTo(page: Page, customer: string) {
  await page.getByPlaceholder('Search products').fill('beaded sandals');
  await button(page, /^Beaded sandals - 38/).click();
  await field(page, 'Enter Unit Quantity').fill('1');
  await button(page, 'Sell now').click();
  await page.getByPlaceholder('Search by name, phone, or email').fill(customer);
  await page.getByRole('radio', { name: customer }).click();
  await button(page, 'Continue').click();
  await button(page, 'Mark Sale As Paid').click();
  await button(page, 'Continue').click();
  await button(page, 'Complete Sale').click();
  await button(page, 'Close').click();
  await tab(page, 'Sell').click();
}

test('Home and the till load their long lists only when somebody needs them', async ({ page, server: { backend } }) => {
  const { calls, data, fetch } = backend;
  // One customer serves as the pattern for the copies. Its id is left out, so they don't share it.
  for (const { id: _id, ...regular } of data.customers.where('store', MAIN).slice(0, 1)) {
    for (let count = 1001; count <= 3000; count += 1)
      data.customers.insert({ ...regular, last_name: `Regular ${count}` });
  }
  let sent = 0;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    // A body can be read only once, so the size is taken from a clone and the app gets the reply
    // untouched.
    sent += (await reply.clone().arrayBuffer()).byteLength;
    return reply;
  };
  await page.clock.install();
  await signIn(page, 'owner');
  await settle(() => calls);

  await test.step('Home loads what runs low once', async () => {
    await expect(seen(page, 'Needs attention')).toBeVisible();
    sent = 0;
    await passAnHour(page);
    expect(sent).toBeLessThan(FEW_BYTES);
  });

  await test.step('each sale loads the customers once', async () => {
    sent = 0;
    await tab(page, 'Sell').click();
    await passAnHour(page);
    expect(sent).toBeLessThan(FEW_BYTES);
    await sellTo(page, 'Regular 1007');
    const first = sent;
    // More than 500,000 bytes show that the customers really were loaded, without which the limit
    // below would mean little.
    expect(first).toBeGreaterThan(5 * FEW_BYTES);
    sent = 0;
    await passAnHour(page);
    await sellTo(page, 'Regular 1070');
    // This sum includes the hour between the sales. The margin of 100,000 bytes has no room for a
    // second load of the customers.
    expect(sent).toBeLessThan(first + FEW_BYTES);
  });
});
