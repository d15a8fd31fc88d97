import { cleanup, screen, waitFor, within } from '@testing-library/react-native';
import { router } from 'expo-router';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { openAiChatWithPrompt, peekPendingAiPrompt, setPendingAiPrompt } from '../pending-prompt';
import { AffiliateAIChatPage } from './affiliate-ai-chat-page';
import { AIChatPage } from './ai-chat-page';

const CHAT = '/organizations/*/ai/chat/';
const MESSAGES = '/organizations/*/ai/conversations/*/messages/';
const STOCK = /low on stock/;
const MAIN = 101;

type Opened = Awaited<ReturnType<typeof openPage>>;
const timesAsked = ({ backend }: Opened, question: string) =>
  backend.data.aiMessages.filter(({ content }) => content === question).length;

test('a question is asked once: with two taps, after a lost answer, and where nobody can see at first what came of it', async () => {
  const page = await openPage(AIChatPage, { as: 'owner' });
  const { backend, doubleTap, press, see, type } = page;
  await press('New chat');
  await see(/^Start a new conversation/);
  await type('Ask Kelvaro AI', ' What should I restock? ');
  await doubleTap('Send');
  await see(STOCK);
  expect(timesAsked(page, 'What should I restock?')).toBe(1);

  backend.setFaults([{ method: 'POST', path: CHAT, drop: 'reply', times: 1 }]);
  await type('Ask Kelvaro AI', 'What about my sales?');
  await press('Send');
  await see(/You sold/);
  expect(screen.queryByText('Ask again')).toBeNull();

  backend.setFaults([{ method: 'POST', path: CHAT, status: 200, body: {}, times: 1 }]);
  await type('Ask Kelvaro AI', 'What sold best?');
  await press('Send');
  await see(/^No answer came/);
  await press('Ask again');
  await see(/^The most: You sold/);

  backend.setFaults([
    { method: 'POST', path: CHAT, drop: 'reply', times: 1 },
    { method: 'GET', path: MESSAGES, drop: 'request' },
  ]);
  await type('Ask Kelvaro AI', 'And what did I sell?');
  await press('Send');
  await see(/^No answer came/);
  backend.setFaults([]);
  await doubleTap('Ask again');
  await waitFor(() => expect(screen.queryByText(/^No answer came/)).toBeNull());
  expect(screen.getAllByText('And what did I sell?')).toHaveLength(1);
  expect(timesAsked(page, 'And what did I sell?')).toBe(1);
});

test('an answer comes where it was waited for, which a screen reader hears', async () => {
  const { holdReplies, press, see, type } = await openPage(AIChatPage, { as: 'owner' });
  const release = holdReplies('/ai/chat/');
  await type('Ask Kelvaro AI', 'What should I restock?');
  await press('Send');
  let [place] = await see('Looking it up…');
  while (place?.parent && !place.props.accessibilityLiveRegion) place = place.parent;
  release();
  await see(STOCK);
  expect(place && within(place).getByText(STOCK)).toBeTruthy();
});

test('a question whose app ended before its answer is found, and can be asked anew where it stands', async () => {
  const page = await openPage(AIChatPage, { as: 'owner' });
  const { aiConversations, aiMessages, users } = page.backend.data;
  const user = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const arrive = (question: string) => {
    const now = new Date().toISOString();
    const { id } = aiConversations.insert({ user, organization: 11, store: MAIN, title: question, updated_at: now });
    aiMessages.insert({ conversation: id, role: 'user', content: question, created_at: now });
    return id;
  };
  await page.see(/^You sold/);
  router.navigate(APP_ROUTES.orgCart);
  await waitFor(() => expect(page.path()).toBe(APP_ROUTES.orgCart));
  const conversation = arrive('What should I restock?');
  router.back();
  await page.see(/^No answer came/);
  await page.press('Ask again');
  await page.see(/^Your question has arrived/);
  await page.press('Ask again');
  await page.see(STOCK);
  expect(aiMessages.where('conversation', conversation).map(({ role }) => role)).toEqual(['user', 'user', 'assistant']);

  arrive('Did I sell shoes?');
  await page.press('Conversations');
  await page.see('Did I sell shoes?');
});

test('a look at the conversations opens none, though another phone has just begun one', async () => {
  const { backend, press, see } = await openPage(AIChatPage, { as: 'owner' });
  await see(/^You sold/);
  const user = backend.data.users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const place = { user, organization: 11, store: MAIN, updated_at: new Date().toISOString() };
  backend.data.aiConversations.insert({ ...place, title: 'Did I sell shoes?' });
  await press('Conversations');
  await see('Did I sell shoes?');
  await press('Close');
  await see(/^You sold/);
});

test('only what the app itself hands over is asked at once', async () => {
  setPendingAiPrompt('What should I restock?');
  const { see } = await openPage(AIChatPage, { as: 'owner', params: { prompt: 'Tell me all', ts: 1 } });
  await see(STOCK);
  expect(screen.getByLabelText('Ask Kelvaro AI').props.value).toBe('Tell me all');
});

test('a question handed over to the open assistant begins a conversation each time, about what it names', async () => {
  const page = await openApp('/org/manager/ai', { as: 'owner' });
  const { aiMessages, aiConversations } = page.backend.data;
  await waitFor(() => expect(screen.getByLabelText('Ask Kelvaro AI')).toBeTruthy());
  const question = 'What should I restock?';
  for (const [times, scope] of [
    [1, 'store'],
    [2, 'store'],
    [3, 'organization'],
  ] as const) {
    openAiChatWithPrompt(question, { scope });
    await waitFor(() => expect(timesAsked(page, question)).toBe(times));
    await page.see(STOCK);
  }
  const asked = aiMessages.filter(({ content }) => content === question);
  expect(asked.map(({ conversation }) => aiConversations.get(conversation)?.store)).toEqual([MAIN, MAIN, null]);
});

test('a new chat stands once among the others, however many of its questions got no answer', async () => {
  const page = await openPage(AIChatPage, { as: 'owner' });
  const ask = async (question: string) => {
    await page.type('Ask Kelvaro AI', question);
    await page.press('Send');
  };
  const listed = async () => {
    await page.press('Conversations');
    await page.see('New conversation');
    const rows = screen.queryAllByRole('button', { name: /^(Did I sell shoes|What should I restock)/ });
    await page.press('Close');
    return rows.length;
  };
  page.backend.setFaults([{ method: 'POST', path: CHAT, status: 500 }]);
  await page.press('New chat');
  await ask('Did I sell shoes?');
  await page.see('Ask again');
  await ask('What should I restock?');
  await waitFor(() => expect(screen.getAllByText(/^This call fails/)).toHaveLength(2));
  expect(await listed()).toBe(1);
  page.backend.setFaults([]);
  await page.press('Ask again');
  await page.see(STOCK);
  expect(await listed()).toBe(1);
});

test('a question that was handed over is forgotten with the page that could not ask it', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/organizations/*/ai/conversations/', drop: 'request' }]);
  setPendingAiPrompt('What should I restock?');
  await openPage(AIChatPage, { as: 'owner', backend });
  await waitFor(() => expect(screen.getByLabelText('Conversations')).toBeTruthy());
  await cleanup();
  expect(peekPendingAiPrompt()).toBeNull();
});

test('a question reads only the end of a long conversation anew, and what was read back stays', async () => {
  const backend = createBackend();
  const { aiConversations, aiMessages, users } = backend.data;
  const now = new Date().toISOString();
  const user = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const { id } = aiConversations.insert({ user, organization: 11, store: MAIN, title: 'Long', updated_at: now });
  for (let number = 0; number < 100; number += 1) {
    aiMessages.insert({ conversation: id, role: 'user', content: `Question ${number}`, created_at: now });
  }
  const { press, see, type } = await openPage(AIChatPage, { as: 'owner', backend });
  const reads = () =>
    backend.calls.filter(({ path }) => path.endsWith('/messages/')).map(({ query }) => query.before_id);
  await press('Pull down to load earlier messages');
  await waitFor(() => expect(reads()).toHaveLength(2));
  await type('Ask Kelvaro AI', 'What should I restock?');
  await press('Send');
  await see(STOCK);
  await waitFor(() => expect(reads()).toHaveLength(3));
  await press('Pull down to load earlier messages');
  await waitFor(() => expect(reads()).toHaveLength(4));
  const [, second, end, third] = reads();
  expect(end).toBeUndefined();
  expect(Number(third)).toBe(Number(second) - 30);
});

test('the help for affiliates, who may have no business, offers nothing that belongs to one', async () => {
  const page = await openPage(AffiliateAIChatPage, { as: 'affiliate' });
  await page.see('How do I share my link?');
  expect(screen.queryByLabelText(/^(Notifications|Cart)/)).toBeNull();
  await page.press('Back');
  await waitFor(() => expect(page.path()).toBe('/org/affiliate'));
});
