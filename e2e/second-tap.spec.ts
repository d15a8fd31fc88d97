import type { Page } from '@playwright/test';
import { button, expect, field, signIn, test } from './journey';

/** Presses a main button twice. The second press comes after the answer, while the window is closing. */
async function pressTwice(page: Page, name: string) {
  const isSliding = () => {
    const moving = document.getAnimations().map(({ effect }) => (effect as KeyframeEffect).target);
    return moving.some((view) => view?.querySelector('[aria-modal]'));
  };
  await expect.poll(() => page.evaluate(isSliding)).toBe(false);
  const { x, y, width, height } = (await button(page, name).boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  const browser = await page.context().newCDPSession(page);
  await browser.send('Animation.enable');
  await browser.send('Animation.setPlaybackRate', { playbackRate: 0 });
  await button(page, name).click();
  await page.waitForFunction(isSliding);
  await page.mouse.click(x + width / 2, y + height / 2);
  await browser.send('Animation.setPlaybackRate', { playbackRate: 1 });
  await browser.detach();
  // The second press hits what is behind the window.
  await expect.poll(() => page.evaluate(isSliding)).toBe(false);
}

test("a second press after the answer doesn't repeat a payment or a stock change", async ({ page, server }) => {
  const { calls, data, findMistakes } = server.backend;
  await signIn(page, 'manager');
  await page.goto('/org/pos/30001');
  await field(page, 'Enter Unit Quantity').fill('4');
  await button(page, 'Sell now').click();
  await page.getByRole('radio', { name: /Ngozi/ }).click();
  await button(page, 'Continue').click();
  await button(page, 'Mark Sale As Partial').click();
  await page.getByPlaceholder('Enter amount deposited').fill('2000');
  await button(page, 'Continue').click();
  await page.getByRole('radio', { name: 'Not Delivered' }).click();
  await pressTwice(page, 'Create Partial Sale');

  const sale = data.sales.all().at(-1);
  await page.goto(`/org/history/sales/${sale?.id}`);
  await button(page, 'Add record').click();
  await button(page, 'Record payment').click();
  await page.getByPlaceholder('Enter payment amount').fill('1000');
  await pressTwice(page, 'Save record');

  await button(page, 'Add record').click();
  await button(page, 'Record delivery').click();
  await field(page, 'Ankara maxi dress').fill('2');
  await pressTwice(page, 'Save record');

  await button(page, 'Process returns/refunds').click();
  await page.getByRole('checkbox', { name: /^Ankara maxi dress/ }).click();
  await button(page, 'Next').click();
  await button(page, 'Next').click();
  await page.getByPlaceholder('REVERSE').fill('REVERSE');
  await pressTwice(page, 'Process reverse');

  await page.goto('/org/manager/product/variant/30001');
  await button(page, /^Adjust Stock/).click();
  await page.getByRole('combobox', { name: /^Adjustment reason/ }).click();
  await page.getByRole('radio', { name: 'Damaged' }).click();
  await page.getByRole('combobox', { name: /^Target batch/ }).click();
  await page.getByRole('dialog').last().getByRole('radio').first().click();
  await field(page, 'Quantity').fill('1');
  await pressTwice(page, 'Apply');

  await button(page, /^Transfer Stock/).click();
  await field(page, 'Quantity').fill('10');
  await pressTwice(page, 'Transfer');

  await button(page, /^Receive stock/).click();
  await field(page, 'Stock quantity').fill('40');
  await pressTwice(page, 'Apply');
  await expect(page.getByRole('dialog')).toBeHidden();
  const writes = calls.filter(({ method, path }) => method !== 'GET' && /sales|inventory|transfers/.test(path));
  const kinds = writes.map(({ path }) => path.split('/').at(-2));
  expect(kinds).toEqual(['sales', 'record', 'record', 'reverse', 'adjust', 'transfers', 'restock']);
  expect(findMistakes()).toEqual([]);
});
