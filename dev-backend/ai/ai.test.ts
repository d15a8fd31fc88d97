/** @jest-environment node */
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
beforeEach(backend.reset);

const [main, mainStore] = [11, 101];
const chat = `/organizations/${main}/ai/chat/`;
const conversations = `/organizations/${main}/ai/conversations/`;
const as = (name: string) => signedIn(backend, name, main);
const ask = (name: string, question: string, more: object = {}) =>
  as(name).call('POST', chat, { question, conversation_id: null, store_id: mainStore, ...more });

test('a conversation goes on where it stopped, and is read from its end backwards', async () => {
  const { body } = await ask('owner', 'What should I restock?');
  const { body: next } = await ask('owner', 'Thanks', { conversation_id: body.conversation_id });
  expect(next.conversation_id).toBe(body.conversation_id);

  const owner = as('owner');
  const [latest] = (await owner.call('GET', conversations)).body;
  expect(latest).toMatchObject({ id: body.conversation_id, title: 'What should I restock?', store: mainStore });
  const messages = async (query: string) =>
    (await owner.call('GET', `${conversations}${latest.id}/messages/?limit=3${query}`)).body;
  const end = await messages('');
  const { results, ...rest } = await messages(`&before_id=${end.next_before_id}`);
  expect([...results, ...end.results].map(({ content }) => content)).toEqual([
    'What should I restock?',
    body.message.content,
    'Thanks',
    next.message.content,
  ]);
  expect([end.has_more, rest]).toEqual([true, { has_more: false, next_before_id: null }]);
});

test('a conversation is its owner’s alone, and stays with its stores', async () => {
  const { body } = await ask('owner', 'What should I restock?');
  const { conversation_id } = body;
  const paths = [`${conversations}${conversation_id}/`, `/affiliate/ai/conversations/${conversation_id}/messages/`];
  for (const path of paths) expect((await as('partner').call('GET', path)).status).toBe(404);
  expect((await as('owner').call('GET', paths[1] as string)).status).toBe(404);
  expect((await ask('partner', 'And mine?', { conversation_id })).body.conversation_id).toEqual([
    'There is no such conversation.',
  ]);
  expect((await ask('owner', 'And all?', { conversation_id, store_id: null })).status).toBe(400);
  expect((await ask('cashier', 'How much did I sell?')).status).toBe(403);
  expect((await ask('manager', 'How much did we sell?', { store_id: null })).status).toBe(403);
});
