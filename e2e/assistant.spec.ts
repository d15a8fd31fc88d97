import type { Page, Route } from '@playwright/test';
import { button, expect, field, openProfile, seen, signIn, switchBusiness, tab, test } from './journey';

const MAIN = 101;

/** Lets the backend answer the next question, and keeps its answer on its way until the returned function is called. */
async function holdAnswer(page: Page) {
  let release = () => {};
  const until = new Promise<void>((resolve) => {
    release = resolve;
  });
  const hold = async (route: Route) => {
    const response = await route.fetch();
    await until;
    await route.fulfill({ response });
  };
  await page.route('**/ai/chat/', hold, { times: 1 });
  return release;
}

async function ask(page: Page, question: string) {
  await field(page, 'Ask Kelvaro AI').fill(question);
  await button(page, 'Send').click();
}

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

/** The other business opens with its first page. */
async function moveTo(page: Page, business: string) {
  await switchBusiness(page, business);
  await openProfile(page);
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

  const release = await holdAnswer(page);
  const late = page.getByText('Did I sell more before?').filter({ visible: true });
  await ask(page, 'Did I sell more before?');
  await expect(late).toBeVisible();
  for (const move of [() => switchStore(page, 'Annex'), () => moveTo(page, 'Marina Imports')]) {
    await leaveAssistant(page);
    await move();
    await openAssistant(page);
    await expect(button(page, 'Send')).toBeEnabled();
    await expect(late).toHaveCount(0);
  }
  release();
  await ask(page, 'What did I sell here?');
  await expect(seen(page, /You sold/)).toBeVisible();
  await expect(late).toHaveCount(0);

  await leaveAssistant(page);
  await moveTo(page, 'Acme Stores');
  await openAssistant(page);
  await expect(late).toBeVisible();
  await button(page, 'Conversations').click();
  const lastMonths = data.aiConversations.find(
    ({ store, title }) => store === MAIN && title !== 'What should I restock?',
  );
  await button(page, new RegExp(`^${lastMonths?.title}.*month ago`)).click();
  await expect(seen(page, /^You’re welcome/)).toBeVisible();
  await ask(page, 'What sold best since?');
  const placeOf = (question: string) =>
    data.aiMessages.filter(({ content }) => content === question).map(({ conversation }) => conversation);
  await expect.poll(() => placeOf('What sold best since?')).toEqual([lastMonths?.id]);
  expect(placeOf('What should I restock?')).toHaveLength(1);
});
