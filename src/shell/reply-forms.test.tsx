import { screen } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

// The real backend's documentation leaves some replies open: a list may come as one page of it, a record as its id, an
// amount as text.

// biome-ignore lint/suspicious/noExplicitAny: any reply
type Reply = any;

const paged = (rows: Reply) => ({ results: rows, next: null, previous: null, count: rows.length });
const unpaged = ({ results }: Reply) => results;

/** Changes the value of these fields, wherever they are in the reply. */
const changed = (names: string[], change: (value: Reply) => unknown) => (reply: Reply) =>
  JSON.parse(JSON.stringify(reply), (name, value) => (names.includes(name) && value !== null ? change(value) : value));
const asText = (...names: string[]) => changed(names, (amount) => Number(amount).toFixed(2));
const asRecord = (...names: string[]) => changed(names, (id) => ({ id }));

afterEach(() => jest.restoreAllMocks());

const texts = () => screen.queryAllByText(/./).map(({ children }) => children.join(''));

test.each([
  ['/org/customers', '/auth/login', ({ user, session }: Reply) => ({ ...user, session })],
  ['/org/customers', '/notifications/unread-count/', ({ count }: Reply) => count],
  ['/org/history/sales/300600', '/stores/101/sales/300600/', asRecord('variant')],
  ['/org/store', '/stores/101/products/', asText('price_min', 'price_max', 'units_available')],
  ['/org/customers/15001', '/customers/15001/', asRecord('store')],
  ['/org/manager/expenses/categories', '/expense-categories/', unpaged],
  ['/org/manager/expenses/budgets', '/expense-budgets/', asText('amount', 'spent', 'remaining')],
  ['/org/manager/insights', '/organizations/11/insights/overview/', asText('total_revenue', 'net_profit', 'revenue')],
  ['/org/affiliate/campaign', '/affiliate/campaign/', changed(['level1_rate', 'level2_rate'], String)],
  ['/org/wallet/transactions', '/wallet/transactions/', paged],
])('%s shows the same, whichever form %s has', async (page, path, form) => {
  // Time stands still: "an hour ago" must read the same after the restart.
  const now = Date.parse('2027-01-01T12:00:00Z');
  jest.spyOn(Date, 'now').mockReturnValue(now);
  const backend = createBackend({ clock: () => now });
  const app = await openApp(page, { as: 'owner', backend });
  await app.see(/./);
  const usual = texts();
  let changes = 0;
  const { fetch } = backend;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    if (!new URL(String(call[0])).pathname.endsWith(`/api${path}`)) return reply;
    changes += 1;
    return Response.json(form(await reply.json()), reply);
  };
  await app.restart();
  await app.see(/./);
  expect(texts()).toEqual(usual);
  expect(changes).toBeGreaterThan(0);
});
