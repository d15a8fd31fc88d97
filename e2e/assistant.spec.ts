import type { Page } from '@playwright/test';
import { button, expect, field, openProfile, seen, signIn, tab, test } from './journey';

/** Lets the backend answer each question, and keeps its answers on their way until the returned function is called. */
async function holdAnswers(page: Page) {
  let release = () => {};
  const until = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route('**/ai/chat/', async (route) => {
    const response = await route.fetch();
    await until;
    await route.fulfill({ response });
  });
  return release;
}

async function ask(page: Page, question: string) {
  await field(page, 'Ask Kelvaro AI').fill(question);
  await button(page, 'Send').click();
}

/** From the user's own page to the assistant of the place where they work. */
const openAssistant = (page: Page) => button(page, /^AI Assistant/).click();

async function leaveAssistant(page: Page) {
  await button(page, 'Back').click();
  await expect(button(page, /^AI Assistant/)).toBeVisible();
}

async function switchStore(page: Page, name: string) {
  await button(page, /View organization profile/).click();
  await tab(page, 'Stores').click();
  await button(page, `Actions for ${name}`).click();
  await page.getByRole('menuitem', { name: 'Switch store' }).click();
  await button(page, 'Switch').click();
  await expect(seen(page, `You have switched to ${name}.`)).toBeVisible();
  await button(page, 'Back').click();
}

async function switchBusiness(page: Page, name: string) {
  await button(page, /^Switch organization/).click();
  await page.getByRole('checkbox', { checked: false }).click();
  await button(page, 'Switch').click();
  await expect(seen(page, `You have switched to ${name}.`)).toBeVisible();
}

test('an owner asks, goes on where they stopped, and finds each answer where they asked', async ({ page, server }) => {
  const { data } = server.backend;
  await signIn(page, 'owner');
  await openProfile(page);
  await openAssistant(page);
  await button(page, 'New chat').click();
  await button(page, 'What should I restock?').click();
  await button(page, 'Send').dblclick();
  await expect(seen(page, /low on stock/)).toBeVisible();
  await ask(page, 'And what did I sell?');
  await expect(seen(page, /You sold/)).toBeVisible();

  const release = await holdAnswers(page);
  await ask(page, 'Did I sell more before?');
  await expect(seen(page, 'Did I sell more before?')).toBeVisible();
  await leaveAssistant(page);
  await openAssistant(page);
  await expect(seen(page, 'Did I sell more before?')).toBeVisible();

  for (const move of [() => switchStore(page, 'Annex'), () => switchBusiness(page, 'Marina Imports')]) {
    await leaveAssistant(page);
    await move();
    await openAssistant(page);
    await expect(seen(page, /^Start a new conversation/)).toBeVisible();
  }
  release();
  await ask(page, 'What did I sell here?');
  await expect(seen(page, /You sold/)).toBeVisible();
  await expect(page.getByText('Did I sell more before?').filter({ visible: true })).toHaveCount(0);

  await leaveAssistant(page);
  await switchBusiness(page, 'Acme Stores');
  await openAssistant(page);
  await expect(seen(page, 'Did I sell more before?')).toBeVisible();
  await button(page, 'Conversations').click();
  await button(page, /^How much did I sell yesterday/).click();
  await expect(seen(page, /^Until tomorrow\. Ask me/)).toBeVisible();
  await ask(page, 'And today?');
  await expect(seen(page, 'And today?')).toBeVisible();
  expect(
    data.aiMessages.filter(({ role, content }) => role === 'user' && content === 'What should I restock?'),
  ).toHaveLength(1);
});
