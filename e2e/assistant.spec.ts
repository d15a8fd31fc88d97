/*
 * Takes an owner through three uses of the assistant: reading back in an old conversation, a new
 * chat with a plain, a linked and a failing answer, and a question whose reply is held back.
 * During that last one the owner moves to another business and returns, so the late answer must
 * turn up where it was asked and stay out of the other chat.
 */
import { button, expect, field, openProfile, seen, signIn, switchBusiness, test } from './journey';

test('an owner asks the assistant, reads earlier messages, and finds a late answer after a switch of business', async ({
  page,
  expectedErrors,
}) => {
  // The failing question below logs this error in the console, and the `page` fixture would fail
  // the test on it afterwards.
  expectedErrors.push(/Failed to load resource/);
  const ask = async (question: string) => {
    await field(page, 'Ask Kelvaro AI').fill(question);
    await button(page, 'Send').click();
  };
  await signIn(page, 'owner');
  await openProfile(page);
  await button(page, /^AI Assistant/).click();
  await button(page, 'Conversations').click();
  await button(page, /month ago/).click();
  await expect(seen(page, 'You sold 1000 times.')).toBeVisible();
  // Wheel events go to whatever lies under the mouse, so the pointer has to rest on the
  // conversation first.
  await seen(page, 'You sold 1000 times.').hover();
  const readUpTo = async (text: string) =>
    expect(async () => {
      await page.mouse.wheel(0, -2000);
      await expect(seen(page, text)).toBeVisible({ timeout: 200 });
    }).toPass();
  await readUpTo('You sold 960 times.');
  await button(page, 'Jump to latest messages').click();
  await expect(seen(page, 'You sold 1000 times.')).toBeInViewport();

  await button(page, 'New chat').click();
  await button(page, 'What should I restock?').click();
  await button(page, 'Send').dblclick();
  await expect(seen(page, /low on stock/)).toBeVisible();
  await ask('example');
  await expect(page.getByRole('link', { name: 'a link' })).toBeVisible();
  await ask('fail');
  await expect(seen(page, 'The assistant is busy. Try again later.')).toBeVisible();

  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  // The backend handles the question at once; its reply is kept from the page until `release()`.
  await page.route('**/ai/chat/', async (route) => {
    const response = await route.fetch();
    await released;
    await route.fulfill({ response });
  });
  const question = page.getByText('What did I sell?').filter({ visible: true });
  await ask('What did I sell?');
  await expect(question).toBeVisible();
  await button(page, 'Back').click();
  await switchBusiness(page, 'Marina Imports');
  await openProfile(page);
  await button(page, /^AI Assistant/).click();
  // Let go while the other business is open, so a misplaced answer would show here.
  release();
  await expect(seen(page, /^Start a new conversation/)).toBeVisible();
  await expect(question).toHaveCount(0);
  await button(page, 'Back').click();
  await switchBusiness(page, 'Acme Stores');
  await openProfile(page);
  await button(page, /^AI Assistant/).click();
  await expect(question).toBeVisible();
  await expect(seen(page, /^You sold/)).toBeVisible();
});
