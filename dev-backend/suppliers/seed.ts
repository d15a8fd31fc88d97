import type { BusinessType, RelationshipStatus, SupplierProfile } from '@/records/supplier';
import type { Seeding } from '../core/feature';
import { createRandom } from '../core/random';
import { linkInto } from '../notifications/notify';
import { defaultSettings } from '../organizations/create';
import type { OrganizationRow } from '../organizations/rows';

type Known = [name: string, city: string, state: string, types: BusinessType[], about: string];

const known: Known[] = [
  ['Oke-Arin Provisions', 'lagos_island', 'LA', ['wholesale'], 'Rice, oil, sugar and tinned goods by the carton.'],
  ['Kano Textile Mills', 'kano', 'KN', ['manufacturer'], 'Cotton and Ankara from our own looms, from ten yards on.'],
  ['Ariaria Leather Works', 'aba', 'AB', ['manufacturer', 'wholesale'], 'Bags, belts and sandals made in Aba.'],
  ['Mainland Supplies', 'ikeja', 'LA', ['distributor'], ''],
  ['Ibadan Kitchen House', 'ibadan', 'OY', ['wholesale', 'retail'], 'Pots, pans and everything that goes into them.'],
  [
    'Port Harcourt Cold Store',
    'port_harcourt',
    'RI',
    ['distributor'],
    'Frozen fish and chicken, delivered before six.',
  ],
  ['Adire Collective', 'abeokuta', 'OG', ['manufacturer'], 'Hand-dyed cloth of forty women in Itoku.'],
  ['Onitsha Main Traders', 'onitsha', 'AN', ['wholesale'], 'What the market has, at the price of the market.'],
  ['Ẹ̀kó Beauty Distribution', 'lekki', 'LA', ['distributor', 'wholesale'], 'Skin care and perfume of thirty brands.'],
  ['Jos Highland Farms', 'jos', 'PL', ['manufacturer'], 'Potatoes, tomatoes and strawberries from the plateau.'],
  ['Surulere Corner Shop', 'surulere', 'LA', ['retail'], ''],
  [
    'Calabar Paper & Packaging',
    'calabar',
    'CR',
    ['manufacturer', 'distributor'],
    'Bags and boxes with your name on them.',
  ],
];

export function seedSuppliers({ data, people, places: { main, supplier }, daysAgo, suppliers }: Seeding): void {
  const random = createRandom(77);

  function addProfile(organization: OrganizationRow, profile: Partial<SupplierProfile>): void {
    data.supplierProfiles.insert({
      organization: organization.id,
      about: '',
      website: '',
      phone: organization.phone,
      email: organization.email,
      minimum_order: null,
      payment_terms: '',
      lead_time_days: null,
      visibility: 'public',
      invite_code: '',
      business_types: [],
      is_active: true,
      verification_status: null,
      delivery_regions: [],
      ...profile,
    });
  }

  /** Its members have no demo account. */
  function addSupplier([name, city, state, business_types, about]: Known, profile: Partial<SupplierProfile> = {}) {
    const slug = name.toLowerCase().replaceAll(/[^a-z0-9]+/g, '-');
    const organization = data.organizations.insert({
      name,
      slug,
      logo: null,
      email: `orders@${slug}.example`,
      phone: `+23480${random.between(30_000_000, 99_999_999)}`,
      brand_color: 'Teal',
      country: 'NG',
      state,
      city,
      currency: 'NGN',
      timezone: 'Africa/Lagos',
      settings: { ...defaultSettings },
      referrer: null,
      referral_source: 'organic',
      created_at: daysAgo(random.between(30, 400)),
    });
    addProfile(organization, {
      about,
      business_types,
      minimum_order: random.chance(0.6) ? `${random.between(1, 20) * 5000}.00` : null,
      payment_terms: random.pick(['Cash on delivery', 'Half in advance', '']),
      lead_time_days: random.chance(0.7) ? random.between(0, 14) : null,
      verification_status: random.pick(['verified', 'verified', 'pending', null]),
      ...profile,
    });
    return organization;
  }

  /** Adds a rating of an older order, which is not part of the seed. */
  function rate(rated: number, buyer: number, marks: [number, number, number, number], days: number): void {
    const [delivery, quality, communication, pricing] = marks;
    data.supplierRatings.insert({
      organization: buyer,
      supplier_organization_id: rated,
      purchase_order_id: 0,
      delivery,
      quality,
      communication,
      pricing,
      comment: '',
      created_at: daysAgo(days),
    });
  }

  const connect = (buyer: number, seller: number, status: RelationshipStatus, days: number, message = '') =>
    data.relationships.insert({ buyer, supplier: seller, status, message, created_at: daysAgo(days) });

  addProfile(supplier, {
    about: 'Fabrics and kitchenware from our depot on Balogun Street, for shops in Lagos and beyond.',
    website: 'https://balogun.example',
    minimum_order: '20000.00',
    payment_terms: 'Net 14, bank transfer',
    lead_time_days: 2,
    business_types: ['wholesale', 'distributor'],
    verification_status: 'verified',
  });
  data.supplierProfiles.where('organization', supplier.id)[0]?.delivery_regions.push('Lagos', 'Ogun', 'Oyo');

  const others = known.slice(0, suppliers).map((entry) => addSupplier(entry));
  const invited = addSupplier(
    ['Idumota Closed Market', 'lagos_island', 'LA', ['wholesale'], 'For members of the market association.'],
    { visibility: 'invite_only', invite_code: 'IDUMOTA-7' },
  );
  const hidden = addSupplier(['Apapa Private Imports', 'apapa', 'LA', ['distributor'], ''], { visibility: 'private' });
  while (data.supplierProfiles.all().length <= suppliers) {
    others.push(addSupplier([`Supplier no. ${data.supplierProfiles.all().length}`, 'kano', 'KN', ['wholesale'], '']));
  }

  for (const [index, { id }] of others.entries()) {
    for (let count = index % 4; count > 0; count -= 1) {
      const mark = () => random.between(2, 5);
      rate(id, random.pick(others).id, [mark(), mark(), mark(), mark()], random.between(5, 200));
    }
  }

  const named = (name: string) => others.find((organization) => organization.name === name);
  const provisions = named('Oke-Arin Provisions');
  const mills = named('Kano Textile Mills');
  const leather = named('Ariaria Leather Works');
  const mainland = named('Mainland Supplies');
  const kitchen = named('Ibadan Kitchen House');
  const corner = named('Surulere Corner Shop');
  const connection = connect(main.id, supplier.id, 'accepted', 120, 'We run two shops in Ikeja and Lekki.');
  if (provisions && mills && leather && mainland && kitchen && corner) {
    connect(main.id, mills.id, 'pending', 2, 'Do you deliver to Lagos?');
    connect(main.id, mainland.id, 'declined', 60);
    connect(kitchen.id, supplier.id, 'accepted', 90);
    const request = connect(corner.id, supplier.id, 'pending', 1, 'We would like to take ten pots a month.');
    data.notifications.insert({
      user: people.supplier.id,
      type: 'supplier.connection_requested',
      title: `${corner.name} would like to buy from you`,
      body: request.message,
      payload: linkInto(data, supplier.id, people.supplier.id, { route: '/org/manager/suppliers/customers' }),
      read_at: null,
      created_at: request.created_at,
    });
    connect(leather.id, supplier.id, 'pending', 3);
    connect(provisions.id, invited.id, 'accepted', 70);
    connect(provisions.id, hidden.id, 'accepted', 70);
    rate(supplier.id, kitchen.id, [5, 5, 4, 4], 40);
    rate(supplier.id, corner.id, [4, 5, 5, 3], 80);
  }

  const thread = data.threads.insert({
    relationship: connection.id,
    subject: 'Pots for the new year',
    updated_at: daysAgo(3 / 24),
  });
  const talk: [sender: number, hours: number, body: string][] = [
    [main.id, 27, 'Good morning. Do you have the cast-iron pots in 5 litres again?'],
    [supplier.id, 26, 'Good morning! Forty came in yesterday. How many shall I keep for you?'],
    [main.id, 25, 'Twelve, please. I’ll send the order this week.'],
    [supplier.id, 3, 'They are set aside until Monday.'],
  ];
  for (const [sender_organization, hours, body] of talk) {
    data.threadMessages.insert({ thread: thread.id, sender_organization, body, created_at: daysAgo(hours / 24) });
  }
}
