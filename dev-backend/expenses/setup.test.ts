/** @jest-environment node */
import type { DueRecurringReminder, ExpenseBudget } from '@/records/expense-setup';
import { createBackend } from '../backend';
import { signedIn } from '../testing';
import type { ExpenseRow } from './rows';
import { nextDueDate } from './schedule';

const main = 11;
const [mainStore, annex] = [101, 102];

let now = Date.parse('2026-06-15T12:00:00Z');
const backend = createBackend({ clock: () => now });

function setUp(moment: string, timezone = 'Africa/Lagos') {
  now = Date.parse(moment);
  backend.reset();
  const { data } = backend;
  data.organizations.update(main, { timezone });
  data.recurringExpenses.clear();
  data.expenseBudgets.clear();
  const owner = signedIn(backend, 'owner', main);
  const category = data.expenseCategories.find(({ name }) => name === 'Transport')?.id ?? 0;
  return { data, owner, category };
}

test.each([
  ['stands on its day for the whole of it', '2026-03-10', 'monthly', 1, '2026-03-10', '2026-03-10'],
  ['moves on the day after', '2026-03-10', 'monthly', 1, '2026-03-11', '2026-04-10'],
  ['passes over what was missed', '2026-03-10', 'weekly', 2, '2026-05-01', '2026-05-05'],
  ['has no 31st in February', '2026-01-31', 'monthly', 1, '2026-02-01', '2026-02-28'],
  ['is back on the 31st after it', '2026-01-31', 'monthly', 1, '2026-03-01', '2026-03-31'],
  ['comes each leap year on the 29th', '2024-02-29', 'yearly', 1, '2027-03-01', '2028-02-29'],
  ['counts days where the frequency is custom', '2026-03-10', 'custom', 10, '2026-03-11', '2026-03-20'],
  ['takes no interval for one', '2026-03-10', 'weekly', 0, '2026-03-11', '2026-03-17'],
] as const)('a recurring expense %s', (_, next_due_date, frequency, interval, today, next) => {
  expect(nextDueDate({ next_due_date, frequency, interval }, today)).toBe(next);
});

test.each([
  ['monthly', '2026-03-08', 0],
  ['monthly', '2026-02-10', 1],
  // That was for the week before.
  ['weekly', '2026-03-05', 1],
] as const)('a %s bill that was paid on %s is no longer due on 10 March: %i', async (frequency, expense_date, due) => {
  const { data, owner, category } = setUp('2026-03-08T12:00:00Z', 'Africa/Lagos');
  const bill = {
    store: null,
    category,
    vendor: null,
    title: 'Rides',
    description: '',
    payment_method: 'cash',
  } as const;
  const next = { frequency, interval: 1, next_due_date: '2026-03-10', reminder_days_before: 3, is_active: true };
  await owner.call('POST', '/recurring-expenses/', { ...bill, ...next, amount: '500' });
  const { id: _, ...like } = data.expenses.find(() => true) as ExpenseRow;
  data.expenses.insert({ ...like, ...bill, organization: main, title: 'rides', expense_date, status: 'pending' });
  const { body } = await owner.call('GET', '/recurring-expenses/due-reminders/?days=3');
  expect(body.results).toHaveLength(due);
});

// In New York the clocks go back on 1 November, and that day has 25 hours.
test.each([
  ['Africa/Lagos', '2026-06-14T22:30:00Z', '2026-06-14T23:30:00Z', '2026-06-18'],
  ['America/New_York', '2026-10-31T03:30:00Z', '2026-10-31T04:30:00Z', '2026-11-03'],
])('in %s reminders come and go at midnight', async (timezone, dayBefore, onTheDay, due) => {
  const { owner, category } = setUp(dayBefore, timezone);
  const dueIn = async (days: number) => {
    const { body } = await owner.call('GET', `/recurring-expenses/due-reminders/?days=${days}`);
    return body.results.map(({ next_due_date }: DueRecurringReminder) => next_due_date);
  };
  const template = {
    ...{ store: null, category, vendor: null, title: 'Rides', description: '', amount: '500', payment_method: 'cash' },
    ...{ frequency: 'yearly', interval: 1, next_due_date: due, reminder_days_before: 3, is_active: true },
  };
  expect((await owner.call('POST', '/recurring-expenses/', template)).status).toBe(201);
  expect([await dueIn(3), await dueIn(7)]).toEqual([[], [due]]);
  now = Date.parse(onTheDay);
  expect(await dueIn(3)).toEqual([due]);
  now += 3 * 86_400_000 + 23 * 3_600_000;
  expect(await dueIn(3)).toEqual([due]);
  now += 2 * 3_600_000;
  expect(await dueIn(7)).toEqual([]);
  const [moved] = (await owner.call('GET', '/recurring-expenses/')).body.results;
  expect(moved.next_due_date).toBe(due.replace('2026', '2027'));
});

test('what is due on the 31st stays so when its sum is changed in February, and moves when its date is', async () => {
  const { category } = setUp('2027-01-15T12:00:00Z');
  // Nobody stays signed in for months.
  const call = (method: string, path: string, body?: object) =>
    signedIn(backend, 'owner', main).call(method, `/recurring-expenses/${path}`, body);
  const template = {
    ...{ store: null, category, vendor: null, title: 'Rent', description: '', amount: '500', payment_method: 'cash' },
    ...{ frequency: 'monthly', interval: 1, next_due_date: '2027-01-31', reminder_days_before: 3, is_active: true },
  };
  const { id } = (await call('POST', '', template)).body;
  const change = (body: object) => call('PATCH', `${id}/`, { ...template, ...body });
  const read = async () => (await call('GET', '')).body.results[0];
  now = Date.parse('2027-02-10T12:00:00Z');
  const { next_due_date } = await read();
  expect(next_due_date).toBe('2027-02-28');
  await change({ next_due_date, amount: '600' });
  now = Date.parse('2027-03-10T12:00:00Z');
  expect(await read()).toMatchObject({ next_due_date: '2027-03-31', amount: 600 });
  await change({ next_due_date: '2027-03-28' });
  now = Date.parse('2027-04-10T12:00:00Z');
  expect((await read()).next_due_date).toBe('2027-04-28');
});

test('a budget counts what was approved for its category and store within its one period', async () => {
  const { data, owner, category } = setUp('2026-07-01T12:00:00Z');
  const [sample] = data.expenses.all();
  if (!sample) throw new Error('no expense');
  data.expenses.clear();
  const { id: _, ...expense } = { ...sample, category, store: mainStore, status: 'approved' } as const;
  const spent = [
    { amount: 1, expense_date: '2026-05-31' },
    { amount: 2.25, expense_date: '2026-06-01' },
    { amount: 4.5, expense_date: '2026-06-30' },
    { amount: 8, expense_date: '2026-07-01' },
    { amount: 16, expense_date: '2026-06-15', store: annex },
    { amount: 32, expense_date: '2026-06-15', store: null },
    { amount: 64, expense_date: '2026-06-15', status: 'pending' as const },
    { amount: 128, expense_date: '2026-06-15', category: category + 1 },
  ];
  for (const values of spent) data.expenses.insert({ ...expense, ...values });

  const set = (store: number | null, period: string, period_start: string) =>
    owner.call('POST', '/expense-budgets/', { store, category, period, amount: '100', period_start });
  await set(mainStore, 'monthly', '2026-06-01');
  await set(mainStore, 'monthly', '2026-07-01');
  await set(null, 'monthly', '2026-06-01');
  await set(mainStore, 'quarterly', '2026-05-01');
  const { results } = (await owner.call('GET', '/expense-budgets/')).body;
  expect(results.map((budget: ExpenseBudget) => [budget.spent, budget.remaining])).toEqual([
    [6.75, 93.25],
    [8, 92],
    [54.75, 45.25],
    [15.75, 84.25],
  ]);
});
