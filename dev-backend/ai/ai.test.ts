/** @jest-environment node */
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
const owner = signedIn(backend, 'owner', 11);
const ask = async (question: string, conversation_id: number | null = null) =>
  (await owner.call('POST', '/organizations/11/ai/chat/', { question, conversation_id, store_id: 101 })).body;

test('the questions that the app proposes are answered from the reports', async () => {
  for (const [question, answer] of [
    ['What needs my attention?', /This needs your attention/],
    ['What should I restock?', /low on stock/],
    ['Summarize my recent sales activity.', /You sold/],
    ['Explain my recent expense trend.', /You spent/],
    ['Are there supplier issues I should review?', /late/],
    ['Why?', /I can tell you about/],
  ] as const) {
    expect((await ask(question)).message.content).toMatch(answer);
  }
});

test('a question continues its conversation, which is its owner’s alone', async () => {
  const { conversation_id } = await ask('What should I restock?');
  expect((await ask('And what did I sell?', conversation_id)).conversation_id).toBe(conversation_id);
  const path = `/organizations/11/ai/conversations/${conversation_id}/messages/`;
  expect((await owner.call('GET', path)).body.results).toHaveLength(4);
  expect((await signedIn(backend, 'partner', 11).call('GET', path)).status).toBe(404);
});
