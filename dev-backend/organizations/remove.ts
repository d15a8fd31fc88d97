import type { Row } from '../core/collection';
import { collectionsOf, type Data } from '../core/data';
import { dayIn } from '../core/days';
import { noteEmployment } from './employment';
import type { MembershipRow } from './rows';

type Actor = { id: number } | null;

function endMembership(data: Data, membership: MembershipRow, now: string, by: Actor): void {
  data.members.update(membership.id, { status: 'inactive', ended_at: now });
  data.storeMembers.removeWhere((row) => row.membership === membership.id);
  noteEmployment({ data, now, user: by }, membership, 'left');
}

/** Ends the membership after the last day, or at once if no day is given. */
export function endMembershipOn(
  data: Data,
  membership: MembershipRow,
  day: string | undefined,
  now: string,
  by: Actor = null,
): void {
  if (!day) {
    endMembership(data, membership, now, by);
    return;
  }
  // A suspended member stays suspended until then.
  const status = membership.status === 'suspended' ? 'suspended' : 'resigning';
  data.members.update(membership.id, { status, last_day: day });
  noteEmployment({ data, now, user: by }, membership, 'last_day_set');
}

/** Ends the memberships whose last day is over. */
export function endDueMemberships(data: Data, now: string): void {
  const isOver = ({ organization, last_day, ended_at }: MembershipRow) =>
    last_day !== null &&
    ended_at === null &&
    last_day < dayIn(data.organizations.get(organization)?.timezone ?? 'UTC', now);
  for (const row of data.members.filter(isOver)) endMembership(data, row, now, null);
}

/** Deletes a store with its data and the products that only this store has. Suppliers keep its purchase orders. */
export function removeStore(data: Data, store: number): void {
  const store_name = data.stores.get(store)?.name;
  for (const { id } of data.purchaseOrders.where('store', store)) data.purchaseOrders.update(id, { store_name });
  for (const { id } of [...data.products.where('home', store)]) {
    const shelves = data.variants.where('product', id).flatMap((variant) => data.shelves.where('variant', variant.id));
    const other = shelves.find((shelf) => shelf.store !== store);
    if (other) data.products.update(id, { home: other.store });
  }
  const products = new Set(data.products.where('home', store).map((row) => row.id));
  const variants = new Set(data.variants.filter((row) => products.has(row.product)).map((row) => row.id));
  for (const [name, rows] of collectionsOf(data)) {
    if (name === 'users' || name === 'purchaseOrders') continue;
    rows.removeWhere((row: Row & { store?: number; variant?: number }) => {
      return row.store === store || (row.variant !== undefined && variants.has(row.variant));
    });
  }
  for (const row of data.invitations.all()) row.stores = row.stores.filter((id) => id !== store);
  data.variants.removeWhere((row) => variants.has(row.id));
  data.products.removeWhere((row) => products.has(row.id));
  data.stores.remove(store);
  for (const user of data.users.filter((row) => row.store === store)) user.store = null;
}

/** Kept after a business is deleted: affiliates keep their earnings, suppliers their ratings. */
const lasting = ['users', 'commissions', 'supplierRatings'];

export function removeOrganization(data: Data, organization: number): void {
  for (const store of data.stores.where('organization', organization)) removeStore(data, store.id);
  for (const [name, rows] of collectionsOf(data)) {
    if (!lasting.includes(name)) {
      rows.removeWhere((row: Row & { organization?: number }) => row.organization === organization);
    }
  }
  data.organizations.remove(organization);
  for (const user of data.users.filter((row) => row.organization === organization)) user.organization = null;
}
