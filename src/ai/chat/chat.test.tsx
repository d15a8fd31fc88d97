/*
 * Runs both chat pages against a test backend, and reads the outcome from the screen or from the
 * messages that the backend has stored. Most tests open one page and ask by typing; two hand over
 * a pending question as another page would. Faults and held replies show what the user sees while
 * an answer is missing.
 */
import { screen, waitFor, within } from '@testing-library/react-native';
import { openApp, openPage } from '@/testing/open-page';
import { openAiChatWithPrompt, setPendingAiPrompt } from '../pending-prompt';
import { AffiliateAIChatPage } from './affiliate-ai-chat-page';
import { AIChatPage } from './ai-chat-page';

const STOCK = /low on stock/;
const MAIN = 101;

type Opened = Awaited<ReturnType<typeof openPage>>;

/**
 * Counts what the backend stored, not what the screen shows, so a question sent twice is noticed
 * even if it is drawn once.
 */
const timesAsked = ({ backend }: Opened, question: string) =>
  backend.data.aiMessages.filter(({ content }) => content === question).length;

test('a question is asked once, and its answer comes where a screen reader waits for it', async () => {
  const page = await openPage(AIChatPage, { as: 'owner' });
  const { doubleTap, holdReplies, press, see, type } = page;
  await press('New chat');
  await see(/^Start a new conversation/);
  // The spaces must be gone when the question is stored, since the count below looks for the exact
  // text without them.
  await type('Ask Kelvaro AI', ' What should I restock? ');
  // Held back so that the waiting text stays long enough to be found.
  const release = holdReplies('/ai/chat/');
  await doubleTap('Send');
  let [place] = await see('Looking it up…');
  // Climbs from the waiting text to the nearest live region. The answer has to appear inside that
  // same node, because a screen reader announces changes within a region it already knows.
  while (place?.parent && !place.props.accessibilityLiveRegion) place = place.parent;
  release();
  await see(STOCK);
  expect(place && within(place).getByText(STOCK)).toBeTruthy();
  expect(timesAsked(page, 'What should I restock?')).toBe(1);
});

test('a failed question shows its error as an answer, and the next one can be asked at once', async () => {
  const { backend, press, see, type } = await openPage(AIChatPage, { as: 'owner' });
  await press('New chat');
  backend.setFaults([
    { method: 'POST', path: '/organizations/*/ai/chat/', status: 429, body: { detail: 'Too many questions.' } },
  ]);
  await type('Ask Kelvaro AI', 'What sold best?');
  await press('Send');
  await see('Too many questions.');
  expect(screen.queryByText('What sold best?')).toBeNull();
  backend.setFaults([{ method: 'POST', path: '/organizations/*/ai/chat/', drop: 'reply' }]);
  await type('Ask Kelvaro AI', 'What sold best?');
  await press('Send');
  await see('Network error. Please check your internet connection.');
  backend.setFaults([]);
  await type('Ask Kelvaro AI', 'What should I restock?');
  await press('Send');
  await see(STOCK);
  expect(screen.queryByText('Too many questions.')).toBeNull();
});

test('a question can be asked while the conversations cannot be loaded', async () => {
  const page = await openPage(AIChatPage, { as: 'owner' });
  // The fault covers GET only, so the question's POST still gets through. The restart comes after
  // it, so that the page begins with failing reads.
  page.backend.setFaults([{ method: 'GET', path: '/organizations/*/ai/**', status: 500 }]);
  await page.restart();
  await page.type('Ask Kelvaro AI', 'What should I restock?');
  await page.press('Send');
  await page.see(STOCK);
});

test('a question of another page is asked at once, one from the address only fills the field', async () => {
  // Set before the page opens, because the page takes a pending question when it first appears.
  setPendingAiPrompt('What should I restock?');
  const { see } = await openPage(AIChatPage, { as: 'owner', params: { prompt: 'Tell me all', ts: 1 } });
  await see(STOCK);
  expect(screen.getByLabelText('Ask Kelvaro AI').props.value).toBe('Tell me all');
});

test('each question of another page starts a new conversation in its scope', async () => {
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
    // The count comes first: the answer of the round before may still be on the screen and would
    // match at once.
    await waitFor(() => expect(timesAsked(page, question)).toBe(times));
    await page.see(STOCK);
  }
  const asked = aiMessages.filter(({ content }) => content === question);
  // Each message leads to its conversation, whose store shows the scope; null is the whole
  // organization.
  expect(asked.map(({ conversation }) => aiConversations.get(conversation)?.store)).toEqual([MAIN, MAIN, null]);
});

test('the help for affiliates has no cart and no notifications', async () => {
  const page = await openPage(AffiliateAIChatPage, { as: 'affiliate' });
  await page.see(/^Start a new conversation/);
  expect(screen.queryByLabelText(/^(Notifications|Cart)/)).toBeNull();
  await page.press('Back');
  await waitFor(() => expect(page.path()).toBe('/org/affiliate'));
});
