import type { Data } from '../core/data';
import type { MembershipRow } from './rows';

export function endMembership(data: Data, membership: MembershipRow, now: string): void {
  data.members.update(membership.id, { status: 'inactive', ended_at: now });
  data.storeMembers.removeWhere((row) => row.membership === membership.id);
}

export function removeStore(data: Data, store: number): void {
  const products = new Set(data.products.filter((row) => row.store === store).map((row) => row.id));
  data.variants.removeWhere((row) => products.has(row.product));
  data.products.removeWhere((row) => row.store === store);
  data.stock.removeWhere((row) => row.store === store);
  data.sales.removeWhere((row) => row.store === store);
  data.customers.removeWhere((row) => row.store === store);
  data.expenses.removeWhere((row) => row.store === store);
  data.storeMembers.removeWhere((row) => row.store === store);
  data.activities.removeWhere((row) => row.store === store);
  data.stores.remove(store);
  for (const user of data.users.filter((row) => row.store === store)) user.store = null;
}

export function removeOrganization(data: Data, organization: number): void {
  for (const store of data.stores.filter((row) => row.organization === organization)) removeStore(data, store.id);
  const inOrganization = (row: { organization: number }) => row.organization === organization;
  data.members.removeWhere(inOrganization);
  data.roles.removeWhere(inOrganization);
  data.responsibilities.removeWhere(inOrganization);
  data.invitations.removeWhere(inOrganization);
  data.receiptTemplates.removeWhere(inOrganization);
  data.expenses.removeWhere(inOrganization);
  data.expenseCategories.removeWhere(inOrganization);
  data.expenseVendors.removeWhere(inOrganization);
  data.activities.removeWhere(inOrganization);
  data.subscriptions.removeWhere(inOrganization);
  data.organizations.remove(organization);
  for (const user of data.users.filter((row) => row.organization === organization)) user.organization = null;
}
