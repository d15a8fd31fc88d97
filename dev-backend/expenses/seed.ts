import { dayMs } from '../core/days';
import type { Seeding } from '../core/feature';

const categories = [
  ['Rent', 'home-city-outline', 'Indigo'],
  ['Electricity and fuel', 'lightning-bolt-outline', 'Orange'],
  ['Transport', 'truck-outline', 'Teal'],
  ['Packaging', 'package-variant', 'Brown'],
] as const;

/** Title, category, vendor, amount, days ago, and whether it still waits for approval. */
const expenses = [
  ['Shop rent', 0, 0, 450_000, 28, false],
  ['Diesel for the generator', 1, 1, 62_500, 9, false],
  ['Delivery rides', 2, 2, 18_400.5, 4, false],
  ['Paper bags', 3, 2, 23_750, 2, true],
  ['Repair of the inverter', 1, 1, 85_000, 1, true],
] as const;

export function seedExpenses({ data, people, places: { main, mainStore }, now }: Seeding): void {
  const categoryRows = categories.map(([name, icon, color]) =>
    data.expenseCategories.insert({ organization: main.id, name, description: '', icon, color, is_system: true }),
  );
  const vendorRows = ['Allen Properties', 'Mainland Energy', 'Swift Riders'].map((name) =>
    data.expenseVendors.insert({ organization: main.id, name, email: '', phone: '', address: '', notes: '' }),
  );
  for (const [title, category, vendor, amount, days, pending] of expenses) {
    const at = now - days * dayMs;
    data.expenses.insert({
      organization: main.id,
      store: category === 0 ? null : mainStore.id,
      title,
      description: '',
      amount,
      status: pending ? 'pending' : 'approved',
      category: categoryRows[category]?.id ?? 0,
      vendor: vendorRows[vendor]?.id ?? null,
      payment_method: 'transfer',
      expense_date: new Date(at).toISOString().slice(0, 10),
      source: 'manual',
      created_by: people.manager.id,
      approved_by: pending ? null : people.owner.id,
      notes: '',
      receipt: null,
      created_at: new Date(at).toISOString(),
    });
  }
}
