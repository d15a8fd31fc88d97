import type { AppNotification } from '@/records/notification';
import { hourMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { lowStock } from '../products/records';
import { salesOf } from '../sales/figures';
import { INVITATIONS, linkInto } from './notify';

/** The notifications and activities of the last months. */
export function seedNotifications({ data, people, places: { main, mainStore, annex }, now }: Seeding): void {
  const hoursAgo = (hours: number) => new Date(now - hours * hourMs).toISOString();
  const notify = (
    user: number,
    created_at: string,
    read: boolean,
    message: Pick<AppNotification, 'type' | 'title' | 'body' | 'priority' | 'payload'>,
  ) => {
    data.notifications.insert({ user, read_at: read ? created_at : null, created_at, ...message });
  };

  const sales = salesOf(data, [mainStore.id, annex.id]).slice(0, 30);
  for (const [index, sale] of sales.entries()) {
    const store = sale.store === mainStore.id ? mainStore : annex;
    const seller = data.users.get(sale.sold_by);
    notify(people.owner.id, sale.sold_at, index > 3, {
      type: 'sale.created',
      title: `New sale in ${store.name}`,
      body: `${seller?.display_name} sold ${sale.items.map((item) => item.title).join(', ')}.`,
      payload: { route: '/org/history/sales/[saleId]', params: { saleId: String(sale.id), storeId: String(store.id) } },
    });
    data.activities.insert({
      organization: main.id,
      store: store.id,
      user: sale.sold_by,
      action: 'create',
      description: `Sold ${sale.items[0]?.title} (${sale.sale_ref})`,
      created_at: sale.sold_at,
    });
  }
  const low = lowStock(data, [mainStore.id])[0];
  for (const user of [people.owner, people.manager]) {
    notify(user.id, hoursAgo(2), false, {
      type: 'low_stock',
      title: 'Stock is running low',
      body: `${low?.product.title ?? 'A product'} is nearly sold out in ${mainStore.name}.`,
      priority: 'high',
      payload: linkInto(data, main.id, user.id, { route: '/org/store', params: { storeId: mainStore.id } }),
    });
  }
  notify(people.invited.id, hoursAgo(24), false, {
    type: 'membership.invited',
    title: 'You are invited',
    body: `${main.name} would like you to join.`,
    payload: { route: INVITATIONS },
  });
  notify(people.owner.id, hoursAgo(1), false, {
    type: 'auth.suspicious_login',
    title: 'A new device signed in',
    body: 'If that was not you, sign it out in the settings, under Active Sessions.',
    priority: 'critical',
    payload: { route: '/org/app-settings' },
  });
  notify(people.owner.id, hoursAgo(30), false, {
    type: 'system.announcement',
    title: '',
    body: 'New terms of service hold from the first of next month on. What changes for you: a payout to a new bank account is checked by a person first.',
    payload: { route: '/org/policy/[slug]', params: { slug: 'terms' } },
  });
  notify(people.owner.id, hoursAgo(100), false, {
    type: 'system.announcement',
    title: 'Kelvaro rests on Sunday night',
    body: 'From 02:00 to 03:00 nothing can be sold or changed. Carts on your phone stay as they are, and everything else is there again in the morning.',
    priority: 'low',
    payload: { route: 'https://status.kelvaro.example' },
  });

  const history: [
    person: keyof typeof people,
    store: number | null,
    action: string,
    description: string,
    hours: number,
  ][] = [
    ['owner', null, 'update', 'Changed the organization’s settings', 30],
    ['manager', mainStore.id, 'update', 'Changed the price of Cast-iron pot', 52],
    ['storekeeper', annex.id, 'update', 'Counted the fabrics', 75],
    ['owner', null, 'create', 'Invited invited@acme.example', 24],
    ['partner', annex.id, 'delete', 'Archived the product Sample vase', 200],
  ];
  for (const [person, store, action, description, hours] of history) {
    data.activities.insert({
      organization: main.id,
      store,
      user: people[person].id,
      action,
      description,
      created_at: hoursAgo(hours),
    });
  }
}
