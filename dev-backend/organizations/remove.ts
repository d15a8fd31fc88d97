import type { Row } from '../core/collection';
import { collectionsOf, type Data } from '../core/data';
import type { MembershipRow } from './rows';

export function endMembership(data: Data, membership: MembershipRow, now: string): void {
  data.members.update(membership.id, { status: 'inactive', ended_at: now });
  data.storeMembers.removeWhere((row) => row.membership === membership.id);
}

/** Everything of a store goes with it, and so do the products that it added, unless others have them too. */
export function removeStore(data: Data, store: number): void {
  for (const { id } of [...data.products.where('home', store)]) {
    const shelves = data.variants.where('product', id).flatMap((variant) => data.shelves.where('variant', variant.id));
    const other = shelves.find((shelf) => shelf.store !== store);
    if (other) data.products.update(id, { home: other.store });
  }
  const products = new Set(data.products.where('home', store).map((row) => row.id));
  const variants = new Set(data.variants.filter((row) => products.has(row.product)).map((row) => row.id));
  for (const [name, rows] of collectionsOf(data)) {
    if (name === 'users') continue;
    rows.removeWhere((row: Row & { store?: number; variant?: number }) => {
      return row.store === store || (row.variant !== undefined && variants.has(row.variant));
    });
  }
  data.variants.removeWhere((row) => variants.has(row.id));
  data.products.removeWhere((row) => products.has(row.id));
  data.stores.remove(store);
  for (const user of data.users.filter((row) => row.store === store)) user.store = null;
}

/** Affiliates keep what they earned with a business that is gone. */
const lasting = ['users', 'commissions'];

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
