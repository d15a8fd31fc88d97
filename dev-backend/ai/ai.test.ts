/** @jest-environment node */
import { formatPrice } from '@/core/formats/money';
import type { AIConversation, AIMessage, AIRecommendation } from '@/records/assistant';
import { createBackend } from '../backend';
import { signedIn } from '../testing';

const backend = createBackend();
beforeEach(backend.reset);

const [main, mainStore] = [11, 101];
const ai = `/organizations/${main}/ai/`;
const chat = `${ai}chat/`;
const conversations = `${ai}conversations/`;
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

test('a long conversation is read page by page, each message once and in order', async () => {
  const owner = as('owner');
  const list: AIConversation[] = (await owner.call('GET', conversations)).body;
  const messages: AIMessage[] = [];
  for (let before: number | null = 0; before !== null; ) {
    const query = `?limit=100${before ? `&before_id=${before}` : ''}`;
    const { body } = await owner.call('GET', `${conversations}${list.at(-1)?.id}/messages/${query}`);
    messages.unshift(...body.results);
    before = body.next_before_id;
  }
  expect(messages.length).toBeGreaterThanOrEqual(2000);
  const times = messages.map(({ created_at = '' }) => created_at);
  expect(times).toEqual(times.toSorted());
  expect(messages[0]?.content).toBe(list.at(-1)?.title);
});

test('a tip that was put aside stays so, for as long as it holds', async () => {
  const owner = as('owner');
  const tips = `${ai}recommendations/`;
  const open = async (who = owner): Promise<AIRecommendation[]> =>
    (await who.call('GET', `${tips}?status=open&refresh=1&store_id=${mainStore}`)).body;
  const [first, second] = await open();
  expect((await owner.call('PATCH', `${tips}${first?.id}/`, { status: 'dismissed' })).status).toBe(204);
  expect((await open())[0]).toEqual(second);

  // Who sees no expenses hears of none, and ends nothing by not seeing them.
  const role = backend.data.roles.find((row) => row.organization === main && row.name === 'admin');
  if (role) role.permissions = role.permissions.filter((right) => right !== 'insights.expenses');
  const domains = (await open(as('manager'))).map(({ domain }) => domain);
  expect(domains).toContain('inventory');
  expect(domains).not.toContain('expense');
  expect((await open())[0]).toEqual(second);
  expect((await as('cashier').call('GET', tips)).status).toBe(403);
});

test('a draft becomes one order, at a supplier of the business that sells the goods', async () => {
  const owner = as('owner');
  const drafts = async (who = owner) => (await who.call('GET', `${ai}workflows/?status=proposed`)).body;
  const orders = async () => (await owner.call('GET', `/organizations/${main}/purchase-orders/?as=buyer`)).body;
  const [draft] = await drafts();
  const before = (await orders()).length;
  const accept = async (supplier_org_id: number | null) => {
    const { status, body } = await owner.call('POST', `${ai}workflows/${draft.id}/accept/`, { supplier_org_id });
    return status === 200 ? body.result_json.reference : body.detail;
  };

  const [balogun, pending] = ['accepted', 'pending'].map(
    (status) => backend.data.relationships.find((row) => row.buyer === main && row.status === status)?.supplier ?? 0,
  ) as [number, number];
  expect(await accept(null)).toMatch(/from which supplier/);
  for (const stranger of [pending, main, 4])
    expect(await accept(stranger)).toMatch(/who have accepted your connection/);
  expect((await orders()).length).toBe(before);

  const references = [await accept(balogun), await accept(balogun)];
  const [order, ...others] = await orders();
  expect(references).toEqual([order.reference, order.reference]);
  expect(others).toHaveLength(before);
  expect(order).toMatchObject({ status: 'draft', supplier: { id: balogun } });
  expect(order.items).toHaveLength(draft.payload_json.items.length);
  expect(await accept(pending)).toMatch(/has become order/);
  // What is ordered isn't proposed again.
  expect(await drafts()).toEqual([]);
  expect(backend.findMistakes()).toEqual([]);
});

test('whoever said no to a draft is not asked again', async () => {
  const owner = as('owner');
  const drafts = async () => (await owner.call('GET', `${ai}workflows/?status=proposed`)).body;
  const [draft] = await drafts();
  expect((await owner.call('POST', `${ai}workflows/${draft.id}/reject/`, {})).status).toBe(204);
  expect(await drafts()).toEqual([]);
});

test('the assistant remembers what it is taught once, and only some may teach it', async () => {
  const [owner, manager] = [as('owner'), as('manager')];
  const facts = `${ai}memory/facts/`;
  const fact = { statement: 'We sell no shoes on credit.', category: 'preference' };
  const [{ body: made }, { body: again }] = [
    await owner.call('POST', facts, fact),
    await owner.call('POST', facts, fact),
  ];
  expect(again).toEqual(made);
  expect((await manager.call('GET', facts)).body).toContainEqual({
    ...fact,
    id: made.id,
    source: 'user',
    active: true,
  });
  expect((await manager.call('PATCH', `${facts}${made.id}/`, { active: false })).status).toBe(403);
  expect((await owner.call('PATCH', `${facts}${made.id}/`, { active: false })).status).toBe(200);
  expect((await owner.call('GET', facts)).body).not.toContainEqual(expect.objectContaining({ id: made.id }));
  const own = (await owner.call('GET', facts)).body.find(({ source }: { source: string }) => source === 'system');
  expect((await owner.call('PATCH', `${facts}${own.id}/`, { active: false })).status).toBe(400);

  const [week] = (await owner.call('GET', `${ai}summaries/`)).body;
  expect([week.period_start, week.period_end].map((day) => new Date(day).getUTCDay())).toEqual([0, 6]);
  const { net_revenue } = (
    await owner.call(
      'GET',
      `/organizations/${main}/insights/sales/?start_date=${week.period_start}&end_date=${week.period_end}`,
    )
  ).body.summary;
  expect(week.content).toContain(`Sold for ${formatPrice(net_revenue, 'NGN')}.`);
  expect((await manager.call('GET', `${ai}summaries/`)).body).toEqual([]);
});
