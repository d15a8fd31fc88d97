/** @jest-environment node */
import { formatPrice } from '@/core/formats/money';
import type { AIChatReply } from '@/records/assistant';
import { createBackend } from '../backend';
import { book } from '../inventory/booking';
import { inventoryOf } from '../inventory/stock';
import { signedIn } from '../testing';

// Where the business is, a year has just begun.
const backend = createBackend({ clock: () => Date.parse('2027-01-01T00:30:00+01:00') });
// Tests change roles, members, stock and a product's title in the one backend they share. Without
// the reset, a right given in one test would still hold in the next.
beforeEach(backend.reset);

const [main, store] = [11, 101];
const at = `/organizations/${main}`;
const as = (name: string) => signedIn(backend, name, main);

/**
 * Asks the questions one after another in a single conversation and returns the answer to the last
 * one only. Passing null as the store means all stores, while leaving it out means Main, because a
 * default replaces undefined but not null.
 */
async function ask(who: ReturnType<typeof as>, questions: string[], store_id: number | null = store) {
  let last: Partial<AIChatReply> = {};
  for (const question of questions) {
    // The first question sends null and so opens a conversation; each later one sends the id from
    // the reply before. The store stays the same throughout, since a conversation cannot be
    // continued about other stores.
    const body = { question, store_id, conversation_id: last.conversation_id ?? null };
    last = (await who.call('POST', `${at}/ai/chat/`, body)).body;
  }
  return last.message;
}

/** Leaves a manager with these figures. */
function show(...figures: string[]): void {
  const role = backend.data.roles.find((row) => row.organization === main && row.name === 'admin');
  // The list is replaced, not extended, so rights the role had before are gone. For example,
  // show('sales') leaves ai.chat, insights.view and insights.sales. The first two are always there
  // because the chat refuses whoever lacks them.
  if (role) role.permissions = ['ai.chat', 'insights.view', ...figures.map((name) => `insights.${name}`)];
}

const money = /₦/;
/**
 * The apostrophe is the curly one that the answers use; a straight one would match nothing, and
 * the checks that this text is absent would pass for no reason.
 */
const unknown = /I can’t answer that/;
const refused = /Your role does not show you these figures/;
// Each row holds a question, the figures the manager may see, a pattern the answer has to match
// and one that must not occur. Several questions come twice with different figures, to show that
// the right and not the wording decides what is told.
test.each([
  ['What needs my attention?', ['operations'], /run low/, /owe|expenses wait|₦/],
  ['What needs my attention?', ['operations', 'expenses'], /expenses wait/, /owe/],
  [
    'What should I restock?',
    ['operations'],
    /low on stock.*\n\n- .*\*\*\d+\*\* \(\d+ left, \d+ sold in 30 days, twice the minimum is \d+\)/,
    money,
  ],
  ['what is running out', ['sales'], refused, /left/],
  ['Summarize my recent sales activity.', ['sales'], /You completed \*\*\d+ sales\*\*/, money],
  ['Summarize my recent sales activity.', ['sales', 'revenue'], /You sold \*\*₦[\d,.]+\*\*/, /cost|profit/],
  ['Explain my recent expense trend.', ['sales', 'revenue'], refused, money],
  ['Explain my recent expense trend.', ['expenses'], /You spent \*\*₦.*\n\n- Rent/, /sold/],
  ['Are there supplier issues I should review?', ['supplier_metrics'], /You have \*\*no late orders\*\*/, money],
  ['Which products sold best last week?', ['sales'], /^The most: You sold .*\n\n- .*units/, money],
  ['Who owes me money?', ['sales'], refused, /S-\d/],
  ['Who owes me money?', ['revenue'], /Customers owe you \*\*₦.*\n\n- S-\d+: /, /undefined/],
  ['how much do i owe Balogun', ['revenue'], unknown, money],
  ['Did I make a profit?', ['revenue'], refused, money],
  [
    'cash sales last month',
    ['sales', 'revenue'],
    /paid \*\*₦[\d,.]+\*\* in cash in Main for what they bought in December/,
    unknown,
  ],
  ['record expense 5000 for fuel', ['expenses'], unknown, money],
  ['what did I sell this morning', ['sales', 'revenue'], unknown, money],
  [
    'Good morning! What did I sell on Monday?',
    ['sales', 'revenue'],
    /^Ngozi Eze sold \*\*₦[\d,.]+\*\* in Main on Monday/,
    unknown,
  ],
  ['How much did Annex sell?', ['sales', 'revenue'], /You sold \*\*₦[\d,.]+\*\* in Annex/, /Main/],
  ['How much did Samuel sell last month?', ['sales'], refused, /Samuel/],
  [
    'How much did Samuel sell last month?',
    ['employee_metrics', 'sales'],
    /Samuel Adeyemi completed \*\*\d+ sales\*\*/,
    money,
  ],
  [
    'Are there linen blouses left?',
    ['operations'],
    /\*\*\d+ units\*\* of Linen blouse in Main left.*\n- .*S, Navy: /s,
    /Sold/,
  ],
  ['Compare my stores.', ['comparisons', 'sales'], refused, /Annex/],
  [
    'How is the weather today?',
    ['sales'],
    /I can’t answer that.*\n\n- How much did I sell last week\?/,
    /restock|expense/,
  ],
])('%s, for somebody who sees %j', async (question, figures, tells, hides) => {
  show(...figures);
  const message = await ask(as('manager'), [question]);
  expect(message?.content).toMatch(tells);
  // The whole message is searched, not just its text, so a figure that the sentence leaves out
  // cannot slip through in the evidence of the metadata.
  expect(JSON.stringify(message)).not.toMatch(hides);
});

test('a question that is proposed is answered by itself, whatever was asked before', async () => {
  const restock = 'What should I restock?';
  // The answer in a conversation of its own is the measure. The clock stands still, so a
  // difference from it below can only come from the question asked before.
  const alone = await ask(as('owner'), [restock]);
  for (const before of ['When did we last receive Aso oke headwrap?', 'How is the weather today?']) {
    expect((await ask(as('owner'), [before, restock]))?.content).toBe(alone?.content);
  }
});

test('goods of an order that nobody has sent are not said to be on the way', async () => {
  const { purchaseOrders, purchaseOrderLines, catalogImports } = backend.data;
  const [draft] = purchaseOrders.where('status', 'draft');
  // An order line names a catalog item, not a variant. The imports lead from that item to the
  // variant which this store made of it, and that is what stock is counted by.
  const [line] = purchaseOrderLines.where('order', draft?.id ?? 0);
  const variant =
    catalogImports.where('catalogItem', line?.catalogItem ?? 0).find((row) => row.store === store)?.variant ?? 0;
  const sold = { store, variant, user: null, created_at: new Date(backend.clock()).toISOString(), reason_code: 'sale' };
  // Sells whatever is available, so that the variant runs out and restocking has something to say
  // about it. With 7 available, the change on hand is -7.
  book(backend.data, sold, '', null, { on_hand: -inventoryOf(backend.data, store, variant).available_qty });
  const answer = (await ask(as('owner'), ['Should I restock enamel basins?']))?.content;
  // [^\n]* keeps the match within one line, so the 30 has to belong to the basin and not to some
  // other product in the list.
  expect(answer).toMatch(/Enamel basin[^\n]*on the way, 30 in an order that is yet to be sent/);
});

test('whoever may not see customers hears no name of theirs', async () => {
  const cashier = as('manager');
  // Figures about customers are granted here, but not the right to see the customers themselves.
  // That is the case in which a name could slip into an answer.
  show('sales', 'revenue', 'customer_metrics', 'employee_metrics', 'operations');
  // Empty names are dropped before the pattern is joined: an empty alternative, as in /A|/,
  // matches any text, and the checks below would then fail on every answer.
  const names = backend.data.customers.where('store', store).map(({ last_name }) => last_name.trim());
  // One of them has the name of a colleague, who may be told.
  const isNamed = new RegExp(names.filter((name) => name && name !== 'Eze').join('|'));
  // Each list is one conversation. Since ask returns only the last answer, the inner loop asks the
  // first question alone, then the first two, and so on, which gets each answer checked.
  for (const questions of [
    ['What did Rukayat buy?'],
    ['Who is our best customer?'],
    ['Who owes me money?', 'Who owes the most?'],
    ['How many customers do we have?', 'Who are they?'],
    ['What was our last sale?', 'Who bought it?'],
  ])
    for (let asked = 1; asked <= questions.length; asked++)
      expect((await ask(cashier, questions.slice(0, asked)))?.content).not.toMatch(isNamed);
});

test('a question without end holds nobody up', async () => {
  const start = performance.now();
  // The text repeated here has 24 characters, which makes 9,600 in all. It is full of words that
  // fit a real question, so a slow search for names or periods would show.
  expect((await ask(as('owner'), ['how much did ngozi sell '.repeat(400)]))?.content).toMatch(/too long/);
  // This is measured with the real clock, because the one given to the backend never moves.
  expect(performance.now() - start).toBeLessThan(500);
});

test('no question is about a product whose name has no letters', async () => {
  const product = backend.data.products.where('home', store)[0];
  // Reduced to its letters, such a title is empty, and an empty name can be found in any question.
  // The answer must still be about the sales as a whole.
  if (product) product.title = '👟👟';
  expect((await ask(as('owner'), ['How much did I sell here?']))?.content).toMatch(/^You sold/);
});

test('the figures are those of Home and of the insights', async () => {
  const owner = as('owner');
  const read = async (path: string) => (await owner.call('GET', path)).body;
  // Turns the evidence of the last answer into an object from metric to value, such as {
  // low_stock_count: 4 }. It is empty if the answer has no evidence.
  const evidence = async (...questions: string[]) => {
    const items = (await ask(owner, questions))?.metadata?.evidence ?? [];
    return Object.fromEntries(items.map(({ metric, value }) => [metric, value]));
  };
  const { low_stock_count } = await read(`/stores/${store}/dashboard/`);
  // toMatchObject lets the answer carry further evidence, such as the number of products sold out.
  expect(await evidence('What should I order?')).toMatchObject({ low_stock_count });

  // December is the month before the backend's clock in local time, though in UTC that moment
  // still belongs to December. These days check that "last month" follows the local calendar.
  const days = `store_id=${store}&start_date=2026-12-01&end_date=2026-12-31`;
  const [sales, expenses] = [
    await read(`${at}/insights/sales/?${days}`),
    await read(`${at}/insights/expenses/?${days}`),
  ];
  const { net_revenue, sales_count } = sales.summary;
  // Evidence holds money as formatted text but counts as numbers, so just the revenue is formatted
  // before the comparison.
  const sold = { net_revenue: formatPrice(net_revenue, 'NGN'), sales_count };
  expect(await evidence('How much did I sell last month?')).toEqual(sold);
  // The second question names no subject. It has to keep the sales of the first and change the
  // days alone.
  expect(await evidence('How much did I sell today?', 'and last month?')).toEqual(sold);
  const spent = { total: formatPrice(expenses.summary.total, 'NGN') };
  // The follow-up belongs to the spending, the latest subject, and neither to the sales before it
  // nor to the thanks in between, which must not make the subject forgotten.
  expect(await evidence('Sales last month', 'What did I spend?', 'Thanks', 'And last month?')).toMatchObject(spent);
});

test('what another page hands over is explained, as long as it needs a look', async () => {
  const owner = as('owner');
  // The layout matters: the line that starts with "Title: " also becomes the title of the
  // conversation, which the end of this test relies on.
  const prompt = (title: string, code: string) =>
    `Explain this AI insight and what I should do next in Kelvaro.\nTitle: ${title}\nDetail: \nCode: ${code}`;
  const { focus_cards } = (await owner.call('GET', `${at}/insights/overview/?store_id=${store}&days=7`)).body;
  // Without this, a backend that returned no cards would pass, as the loop below would check
  // nothing.
  expect(focus_cards.length).toBeGreaterThan(3);
  for (const { title, code } of focus_cards) {
    expect((await ask(owner, [prompt(title, code)]))?.content).toContain(`**${title}**. `);
  }
  expect((await ask(owner, [prompt('Old news', 'late_orders')]))?.content).toMatch(/needs your attention no longer/);
  // The list has the latest conversation first. Under a clock that stands still the times are
  // equal, so the higher id decides.
  const [latest] = (await owner.call('GET', `${at}/ai/conversations/`)).body;
  expect(latest.title).toBe('Old news');
});

test('whoever may see all stores compares them, and asks about one of them', async () => {
  const partner = as('partner');
  const answer = await ask(partner, ['Compare my stores.'], null);
  expect(answer?.content).toMatch(/^The most: You sold .* in Main .*\n\n- Main: .*\n- Annex: /);
  const questions = ['How much did Annex sell yesterday?', 'and last month?'];
  // The first conversation is about all stores but has named Annex, which the follow-up must keep.
  // The second asks about store 102, which is Annex, directly; both must give the same words.
  const [one, all] = [await ask(partner, questions, null), await ask(partner, ['Sales last month'], 102)];
  expect(one?.content).toBe(all?.content);
});

test('whoever works for others hears of their own sales', async () => {
  const role = backend.data.roles.find((row) => row.organization === main && row.name === 'employee');
  // No right to employee_metrics is among these, so a cashier may hear of their own sales but is
  // refused those of a colleague.
  role?.permissions.push('ai.chat', 'insights.view', 'insights.sales', 'insights.revenue');
  const all = (await ask(as('owner'), ['How much did Samuel sell last month?']))?.content;
  const own = (await ask(as('cashier'), ['How much did I sell last month?']))?.content;
  expect(own).toBe(all);
  expect((await ask(as('cashier'), ['How much did Ngozi sell last month?']))?.content).toMatch(refused);
});

test('nobody hears of a store where they don’t work', async () => {
  // The organization rights allow figures across stores. What keeps Annex out below is therefore
  // the membership alone, not a right that the role lacks.
  show('sales', 'revenue', 'organization.sales', 'organization.revenue');
  for (const { id } of backend.data.storeMembers.filter((row) => row.store === 102))
    backend.data.storeMembers.remove(id);
  for (const [question = '', answer] of [
    ['How much did Annex sell?', /You don’t work in Annex/],
    ['Sales of both shops', / in Main \(all days so far\)/],
  ] as const) {
    expect((await ask(as('manager'), [question]))?.content).toMatch(answer);
  }
});

test('affiliates hear of their own figures', async () => {
  const affiliate = signedIn(backend, 'affiliate');
  const { earnings, profile } = (await affiliate.call('GET', '/affiliate/')).body;
  const { available_balance } = (await affiliate.call('GET', '/wallet/')).body;
  // The expected amounts and the code come from what the pages themselves are served, so the
  // answers have to agree with them. The last question is about a business, of which affiliates
  // are told nothing.
  for (const [question, answer] of [
    ['How much have I earned?', formatPrice(earnings.total, 'NGN')],
    ['Can I withdraw my money?', formatPrice(available_balance, 'NGN')],
    ['How do I share my link?', profile.code],
    ['How do commissions work?', '40%'],
    ['What did Acme sell last week?', 'I can’t answer that'],
  ]) {
    const { body } = await affiliate.call('POST', '/affiliate/ai/chat/', { question, conversation_id: null });
    expect(body.message.content).toContain(answer);
  }
});
