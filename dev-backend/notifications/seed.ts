import type { AppNotification } from '@/records/notification';
import type { Seeding } from '../core/feature';
import { lowStock } from '../products/records';
import { salesOf } from '../sales/figures';

const hourMs = 60 * 60 * 1000;

/** The inbox and the history that the last months left behind. */
export function seedNotifications({ data, people, places: { main, mainStore, annex }, now }: Seeding): void {
  const hoursAgo = (hours: number) => new Date(now - hours * hourMs).toISOString();
  const notify = (
    user: number,
    hours: number,
    read: boolean,
    message: Pick<AppNotification, 'type' | 'title' | 'body' | 'priority' | 'payload'>,
  ) => {
    const read_at = read ? hoursAgo(hours - 1) : null;
    data.notifications.insert({ user, read_at, created_at: hoursAgo(hours), ...message });
  };

  const sales = salesOf(data, [mainStore.id, annex.id]).slice(0, 30);
  for (const [index, sale] of sales.entries()) {
    const store = sale.store === mainStore.id ? mainStore : annex;
    const seller = data.users.get(sale.sold_by);
    notify(people.owner.id, 3 + index * 5, index > 3, {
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
    notify(user.id, 2, false, {
      type: 'low_stock',
      title: 'Stock is running low',
      body: `${low?.product.title ?? 'A product'} is nearly sold out in ${mainStore.name}.`,
      priority: 'high',
      payload: { route: '/org/store' },
    });
  }
  notify(people.invited.id, 24, false, {
    type: 'membership.invited',
    title: 'You are invited',
    body: `${main.name} would like you to join.`,
    payload: { route: '/onboarding/membership/invitations' },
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
