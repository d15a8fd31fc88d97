import type { Data } from '../core/data';
import { newStore } from '../stores/records';
import type { StoreRow } from '../stores/rows';
import type { People } from '../users/seed';
import { addMember, createOrganization, noSetUp, roleNamed } from './create';
import { noteEmployment } from './employment';
import type { MembershipRow, OrganizationRow } from './rows';

export interface Places {
  main: OrganizationRow;
  mainStore: StoreRow;
  annex: StoreRow;
  /** A second business with a different currency. */
  wholesale: OrganizationRow;
  marina: StoreRow;
  /** A supplier of the main business. */
  supplier: OrganizationRow;
  depot: StoreRow;
}

const nigeria = { country: 'NG', state: 'LA', currency: 'NGN', timezone: 'Africa/Lagos' };

export function seedOrganizations(data: Data, people: People, daysAgo: (days: number) => string): Places {
  const main = createOrganization(data, people.owner.id, {
    ...nigeria,
    name: 'Acme Stores',
    slug: 'acme-stores',
    logo: 'logos/acme-stores.png',
    email: 'hello@acme.example',
    phone: '+2348031200117',
    brand_color: 'Indigo',
    city: 'ikeja',
    referrer: null,
    referral_source: 'organic',
    created_at: daysAgo(410),
    settings: {
      receipt_verification_base_url: 'https://receipts.acme.example',
      default_receipt_generation_enabled: true,
      require_expense_approval: true,
    },
  });
  const wholesale = createOrganization(data, people.wholesaler.id, {
    ...nigeria,
    name: 'Marina Imports',
    slug: 'marina-imports',
    logo: 'logos/marina-imports.png',
    email: 'orders@acme.example',
    phone: '+2348031200250',
    brand_color: 'Teal',
    city: 'lagos_island',
    currency: 'USD',
    referrer: null,
    referral_source: 'advertisement',
    created_at: daysAgo(395),
  });

  const supplier = createOrganization(data, people.supplier.id, {
    ...nigeria,
    name: 'Balogun Wholesale',
    slug: 'balogun-wholesale',
    logo: null,
    email: 'orders@balogun.example',
    phone: '+2348031200260',
    brand_color: 'Green',
    city: 'lagos_island',
    referrer: null,
    referral_source: 'organic',
    created_at: daysAgo(375),
  });

  const mainStore = data.stores.insert({
    ...newStore(main),
    name: 'Main',
    type: 'retail',
    categories: ['womens_clothing', 'bags', 'shoes', 'kitchenware', 'bedding', 'skin_care'],
    about: 'Our first shop, on the busy end of Allen Avenue.',
    banner: 'banners/main.png',
    phone1: '+2348031200118',
    phone2: '+2348031200119',
    address: { country: 'NG', state: 'LA', city: 'ikeja', street: '48 Allen Avenue' },
    latitude: 6.6018,
    longitude: 3.3515,
    attendance_enabled: true,
  });
  const annex = data.stores.insert({
    ...newStore(main),
    name: 'Annex',
    type: 'retail',
    categories: ['fabrics', 'jewellery', 'decoration', 'perfume'],
    about: 'Fabrics, jewellery and gifts.',
    banner: 'banners/annex.png',
    phone1: '+2348031200120',
    address: { country: 'NG', state: 'LA', city: 'lekki', street: '7 Admiralty Way' },
  });
  Object.assign(mainStore.settings, {
    backorder_allowed: true,
    return_approval_mode: 'manual',
    receipt_qr_enabled: true,
    qr_content_type: 'verification_url',
  });
  Object.assign(annex.settings, { fix_price_enforced: true, zero_payment_allowed: true });
  const marina = data.stores.insert({
    ...newStore(wholesale),
    name: 'Marina Depot',
    type: 'warehouse',
    categories: ['fabrics', 'kitchenware'],
    phone1: '+2348031200251',
    address: { country: 'NG', state: 'LA', city: 'lagos-island', street: '3 Marina Road' },
  });

  const depot = data.stores.insert({
    ...newStore(supplier),
    name: 'Balogun Depot',
    type: 'warehouse',
    categories: ['fabrics', 'kitchenware'],
    phone1: '+2348031200261',
    address: { country: 'NG', state: 'LA', city: 'lagos-island', street: '21 Balogun Street' },
  });

  data.roles.insert({
    organization: main.id,
    name: 'storekeeper',
    permissions: ['store.view', 'product.view', 'product.update', 'inventory.view', 'inventory.adjust', 'task.view'],
    locked: false,
    is_seeded: false,
  });
  const [till, stock, window] = [
    ['Open the till', 'Count the float and open the till before the shop opens.'],
    ['Weekly stock count', 'Count one shelf each day and note what is missing.'],
    ['Dress the window', 'Change the window display every Monday.'],
  ].map(([name = '', description = '']) => data.responsibilities.insert({ organization: main.id, name, description }));

  const giveRole = (member: MembershipRow, to_role: string, days: number) => {
    const from_role = data.roles.get(member.role)?.name;
    member.role = roleNamed(data, main.id, to_role);
    noteEmployment({ data, now: daysAgo(days), user: people.owner }, member, 'role_changed', { from_role, to_role });
  };

  addMember(data, main.id, people.partner.id, 'partner', [], daysAgo(388));
  const manager = addMember(data, main.id, people.manager.id, 'employee', [mainStore.id], daysAgo(298));
  giveRole(manager, 'admin', 120);
  data.storeMembers.insert({ store: annex.id, membership: manager.id });
  const cashier = addMember(data, main.id, people.cashier.id, 'employee', [mainStore.id], daysAgo(208));
  addMember(data, main.id, people.storekeeper.id, 'storekeeper', [annex.id], daysAgo(176));
  const suspended = addMember(data, main.id, people.suspended.id, 'employee', [annex.id], daysAgo(149));
  suspended.status = 'suspended';
  noteEmployment({ data, now: daysAgo(12), user: people.owner }, suspended, 'suspended');
  const former = addMember(data, main.id, people.former.id, 'employee', [], daysAgo(320));
  Object.assign(former, { status: 'inactive', ended_at: daysAgo(60) });
  noteEmployment({ data, now: daysAgo(60), user: people.owner }, former, 'left');
  addMember(data, main.id, people.copartner.id, 'partner', [], daysAgo(341));
  addMember(data, wholesale.id, people.owner.id, 'partner', [], daysAgo(200));
  addMember(data, main.id, people.investor.id, 'partner', [], daysAgo(235));
  for (const member of [manager, cashier]) {
    const done = member.joined_at;
    member.set_up = {
      ...noSetUp,
      required: true,
      policies_accepted_at: done,
      profile_confirmed: true,
      completed_at: done,
    };
  }
  manager.responsibilities = [stock, window].flatMap((row) => row?.id ?? []);
  cashier.responsibilities = till ? [till.id] : [];

  const invite = (email: string, role: string, days: number, status: 'pending' | 'declined', stores: StoreRow[]) =>
    data.invitations.insert({
      organization: main.id,
      email,
      role: roleNamed(data, main.id, role),
      stores: stores.map((store) => store.id),
      responsibilities: stores.length && till ? [till.id] : [],
      note: 'We would love to have you in the team.',
      status,
      created_at: daysAgo(days),
      expires_at: daysAgo(days - 14),
      invited_by: people.owner.id,
    });
  invite('late@acme.example', 'employee', 40, 'pending', [mainStore]);
  invite('busy@acme.example', 'partner', 25, 'declined', []);
  invite(people.invited.email, 'employee', 1, 'pending', [annex]);

  data.receiptTemplates.insert({
    organization: main.id,
    name: 'Till receipt',
    doc_type: 'receipt',
    page_size: 'thermal_80',
    orientation: 'portrait',
    footer_note: 'Thank you for shopping with us.',
    is_default: true,
    sections: [
      'LOGO',
      'BUSINESS_INFO',
      'HEADER',
      'CUSTOMER_INFO',
      'ITEMS_TABLE',
      'PAYMENT_SUMMARY',
      'QR_CODE',
      'FOOTER_NOTE',
    ],
    section_config: {},
  });

  Object.assign(people.owner, { organization: main.id, store: mainStore.id });
  Object.assign(people.wholesaler, { organization: wholesale.id, store: marina.id });
  Object.assign(people.supplier, { organization: supplier.id, store: depot.id });
  return { main, mainStore, annex, wholesale, marina, supplier, depot };
}
