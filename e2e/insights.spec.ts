/*
 * Reads the sales figure of the insights, has a cashier sell one dress by a direct call to the
 * backend while another page is open, and expects the figure to be one higher on return.
 */
import { saleForm, saleLine } from '../dev-backend/sales/testing';
import { signedIn } from '../dev-backend/testing';
import { button, expect, figure, signIn, test } from './journey';

const MAIN = 101;
const DRESS = 30_001;

test('the insights count a sale of another phone when they are opened again', async ({ page, server }) => {
  const { data, clock } = server.backend;
  await page.clock.install({ time: clock() });
  await signIn(page, 'owner');
  await button(page, 'View Insights').click();
  const sales = figure(page, 'Sales');
  await expect(sales).toHaveText(/\d/);
  const before = Number(/\d+/.exec((await sales.textContent()) ?? '')?.[0]);

  await button(page, /^Notifications/).click();
  const sold = saleForm(MAIN, [saleLine(DRESS, 1, data.variants.get(DRESS)?.price.final ?? 0)]);
  const { status } = await signedIn(server.backend, 'cashier').call('POST', `/stores/${MAIN}/sales/`, sold, {
    'Idempotency-Key': 'other-phone',
  });
  expect(status).toBe(201);
  // The page's clock stands a minute later when the insights come back, so the check doesn't cover
  // an immediate return.
  await page.clock.fastForward(60_000);
  await button(page, 'Back').click();
  await expect(sales).toHaveText(`Sales${before + 1}`);
});
