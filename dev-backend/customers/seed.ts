import type { Seeding } from '../core/feature';
import { createRandom } from '../core/random';
import type { StoreRow } from '../stores/rows';

const firstNames = [
  'Yétúndé',
  'Musa',
  'Blessing',
  'Uche',
  'Fatima',
  'Ṣẹ́gun',
  'Ifeoma',
  'Peter',
  'Rukayat',
  'David',
  'Zoë',
  'Chịnedu',
  'Aïssatou',
  'Kofi',
  'Hauwa',
];
const lastNames = ['Balogun', 'Okeke', 'Abubakar', 'Etim', 'Côté-Adjei', 'Ojo', 'Ọláṣùnkànmí', 'Nnamdi'];

const plain = (name: string) =>
  name
    .normalize('NFD')
    .replaceAll(/[^a-z]/gi, '')
    .toLowerCase();

export function seedCustomers({ data, places: { mainStore, annex, marina }, daysAgo, sales }: Seeding): void {
  const random = createRandom(13);

  /** Avoids equal names in one store while unused ones are left. */
  function addRegulars(store: StoreRow, count: number): void {
    for (let index = 0; index < count; index += 1) {
      const first_name = firstNames[index % firstNames.length] as string;
      const round = Math.floor(index / firstNames.length);
      const last_name = lastNames[((index % firstNames.length) + round) % lastNames.length] as string;
      data.customers.insert({
        store: store.id,
        first_name,
        last_name,
        phone: `+23480${random.between(30_000_000, 99_999_999)}`,
        email: random.chance(0.5) ? `${plain(first_name)}.${plain(last_name)}@acme.example` : '',
        address: random.chance(0.4) ? `${random.between(1, 90)} Awolowo Road` : '',
        created_at: daysAgo(random.between(20, 110)),
      });
    }
  }

  addRegulars(mainStore, Math.max(57, Math.round(sales / 15)));
  const texts = { store: mainStore.id, last_name: '', phone: '', email: '', address: '' };
  data.customers.insert({ ...texts, first_name: 'Mama Títí 🌸', phone: '+2348035550117', created_at: daysAgo(90) });
  data.customers.insert({ ...texts, first_name: 'Obinna', last_name: 'Eze', created_at: daysAgo(45) });
  // Saved a moment ago, and hasn't bought anything yet.
  data.customers.insert({ ...texts, first_name: 'Ngozi', phone: '+2348035550118', created_at: daysAgo(0) });
  addRegulars(annex, 14);
  addRegulars(marina, 6);
}
