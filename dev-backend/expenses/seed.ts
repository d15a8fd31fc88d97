import type { ExpenseStatus } from '@/records/expense';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { Seeding } from '../core/feature';
import type { ExpenseRow } from './rows';

/** The category of expenses that are recorded when stock is received. */
export const stockCategory = 'Stock purchases';

const systemCategories = {
  rent: ['Rent', 'home-city-outline', '#4B0082'],
  power: ['Electricity and fuel', 'gas-station-outline', '#D2691E'],
  transport: ['Transport', 'truck-outline', '#008080'],
  packaging: ['Packaging', 'package-variant-closed', '#8B4513'],
  repairs: ['Repairs', 'hammer-wrench', '#696969'],
  salaries: ['Salaries', 'account-cash-outline', '#006400'],
  taxes: ['Taxes and permits', 'receipt', '#2F4F4F'],
  stock: [stockCategory, 'package-variant', '#556B2F'],
} as const;

const vendors = {
  landlord: ['Allen Properties', 'rent@acme.example', '+2348031200301'],
  energy: ['Mainland Energy', '', '+2348031200302'],
  riders: ['Swift Riders', '', ''],
} as const;

type CategoryName = keyof typeof systemCategories;
type VendorName = keyof typeof vendors;

/** The expenses of each month: title, category, vendor, amount, and how many days before today. */
const monthly: [string, CategoryName, VendorName, number, number][] = [
  ['Shop rent', 'rent', 'landlord', 450_000, 28],
  ['Diesel for the generator', 'power', 'energy', 62_500, 9],
  ['Diesel for the generator', 'power', 'energy', 58_200.75, 23],
  ['Delivery rides', 'transport', 'riders', 18_400.5, 4],
];

function addSystemCategories(data: Data): Record<CategoryName, number> {
  const add = ([name, icon, color]: readonly [string, string, string]) =>
    data.expenseCategories.insert({ organization: null, name, description: '', icon, color }).id;
  const entries = Object.entries(systemCategories).map(([key, category]) => [key, add(category)]);
  return Object.fromEntries(entries);
}

export function seedExpenses({ data, people, places: { main, mainStore, annex, wholesale }, daysAgo }: Seeding): void {
  const category = addSystemCategories(data);
  const vendor = Object.fromEntries(
    Object.entries(vendors).map(([key, [name, email, phone]]) => [
      key,
      data.expenseVendors.insert({ organization: main.id, name, email, phone, address: '', notes: '' }).id,
    ]),
  ) as Record<VendorName, number>;
  const window = data.expenseCategories.insert({
    organization: main.id,
    name: 'Window display',
    description: 'Flowers, lights and paper for the shop window',
    icon: 'gift-outline',
    color: '#C71585',
  });

  type Spent = Pick<ExpenseRow, 'title' | 'amount' | 'category'> & Partial<ExpenseRow>;
  const spend = (days: number, status: ExpenseStatus, spent: Spent) =>
    data.expenses.insert({
      organization: main.id,
      store: mainStore.id,
      description: '',
      status,
      vendor: null,
      payment_method: 'bank_transfer',
      expense_date: dayIn(main.timezone, daysAgo(days)),
      source: 'manual',
      created_by: people.manager.id,
      approved_by: status === 'pending' ? null : people.owner.id,
      notes: '',
      receipt: null,
      created_at: daysAgo(days),
      ...spent,
    });

  for (let month = 5; month >= 0; month -= 1) {
    for (const [title, kind, payee, amount, days] of monthly) {
      const store = kind === 'rent' ? null : mainStore.id;
      spend(days + 30 * month, 'approved', {
        title,
        amount,
        store,
        category: category[kind],
        vendor: vendor[payee],
      });
    }
  }
  spend(6, 'rejected', { title: 'New sofa', amount: 320_000, category: window.id, notes: 'Not this year.' });
  spend(2, 'pending', {
    title: 'Paper bags',
    amount: 23_750,
    category: category.packaging,
    vendor: vendor.riders,
    payment_method: 'cash',
    notes: 'The last bundle ran out on Saturday, so I bought two.',
  });
  spend(1, 'pending', {
    title: 'Repair of the inverter',
    amount: 85_000,
    category: category.repairs,
    vendor: vendor.energy,
  });
  spend(1, 'pending', { title: 'Fresh flowers', amount: 7_500.5, category: window.id, store: annex.id });
  spend(0, 'pending', { title: 'Business permit', amount: 140_000, category: category.taxes, store: null });
  spend(3, 'pending', {
    organization: wholesale.id,
    title: 'Harbour fees',
    amount: 1_280.4,
    category: category.taxes,
    store: null,
    created_by: people.wholesaler.id,
  });

  const monthStart = `${dayIn(main.timezone, daysAgo(0)).slice(0, 8)}01`;
  const budget = { organization: main.id, period: 'monthly', period_start: monthStart } as const;
  data.expenseBudgets.insert({ ...budget, store: mainStore.id, category: category.power, amount: 150_000 });
  data.expenseBudgets.insert({ ...budget, store: null, category: category.transport, amount: 60_000 });

  const template = {
    organization: main.id,
    description: '',
    payment_method: 'bank_transfer',
    frequency: 'monthly',
    interval: 1,
    reminder_days_before: 3,
    is_active: true,
  } as const;
  const inDays = (days: number) => dayIn(main.timezone, daysAgo(-days));
  data.recurringExpenses.insert({
    ...template,
    title: 'Shop rent',
    amount: 450_000,
    category: category.rent,
    vendor: vendor.landlord,
    store: null,
    next_due_date: inDays(2),
  });
  data.recurringExpenses.insert({
    ...template,
    title: 'Delivery rides of the week',
    amount: 24_000,
    category: category.transport,
    vendor: vendor.riders,
    store: mainStore.id,
    frequency: 'weekly',
    next_due_date: inDays(5),
  });
  data.recurringExpenses.insert({
    ...template,
    title: 'Generator service',
    amount: 35_000,
    category: category.repairs,
    vendor: vendor.energy,
    store: mainStore.id,
    next_due_date: inDays(17),
  });
}
