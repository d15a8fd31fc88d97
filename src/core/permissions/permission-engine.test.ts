import type { AuthUser } from '@/records/user';
import { createPermissionEngine } from './permission-engine';
import { canAccessStore, getAccessibleStores } from './roles';

const userWith = (fields: object) => ({ id: 1, ...fields }) as unknown as AuthUser;

test("permissions come from the backend's codes, not from the role", () => {
  const owner = createPermissionEngine(userWith({ role: 'owner' }));
  expect([owner.isOrgLead, owner.can('manage_org'), owner.isAdmin]).toEqual([true, false, false]);
  expect(createPermissionEngine(userWith({ permissions: ['*'] })).can('view_insights_cash_flow')).toBe(true);
  const admin = createPermissionEngine(userWith({ role: 'admin', current_org: { permissions: ['store.manage'] } }));
  expect([admin.isAdmin, admin.isEmployee]).toEqual([true, true]);
});

test('permissions of a store count only in that store; by default the current one', () => {
  const byStore = { store_permissions: { 9: ['store.manage'] }, current_store: { id: 9 } };
  const { can } = createPermissionEngine(userWith(byStore));
  expect([can('manage_store', 9), can('manage_store', '9'), can('manage_store', 10), can('manage_store')]).toEqual([
    true,
    true,
    false,
    true,
  ]);
  const listed = createPermissionEngine(userWith({ store_permissions: ['sale.create'], current_store: { id: 9 } }));
  expect([listed.can('make_sales', 10), listed.can('manage_store', 9)]).toEqual([true, false]);
});

test('leaders may enter every store, other members only their own', () => {
  const stores = [{ id: 1 }, { id: 2 }, { id: 3 }];
  const idsOf = (fields: object) => getAccessibleStores(userWith(fields)).map(({ id }) => id);
  expect(idsOf({ role: 'partner', current_org: { stores } })).toEqual([1, 2, 3]);
  const assigned_stores = [{ id: 5 }, { id: 2 }];
  expect(idsOf({ role: 'employee', assigned_stores, current_org: { stores } })).toEqual([2]);
  expect(idsOf({ role: 'employee', assigned_stores, current_org: { stores: [] } })).toEqual([5, 2]);
  expect(idsOf({ role: 'employee', current_org: { stores } })).toEqual([]);
  expect(canAccessStore(userWith({ role: 'owner', current_org: { stores } }), null)).toBe(false);
});
