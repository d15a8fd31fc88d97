/** @jest-environment node */
import { createBackend } from '../backend';
import { authUser } from '../users/records';
import { judge, type PathIds } from './place';
import type { Route } from './route';

test('a record of two organizations is visible to both, and to no other one', () => {
  const { data } = createBackend();
  const [main, wholesale, stranger] = [11, 12, 13];
  const { user = 0 } = data.members.find(({ organization }) => organization === wholesale) ?? {};
  const cashier = data.users.find(({ email }) => email.startsWith('cashier'))?.id ?? 0;
  const order = data.customers.all()[0]?.id;
  const organization = { of: 'organizations', organization: ({ id }) => id } satisfies PathIds[string];

  const look = (who: number, named: number, owners: number[], path = '/orders/:orderId/') => {
    const ids: PathIds = { organization, order: { of: 'customers', organization: () => owners } };
    const route = { path, options: { access: 'member' } } as Route;
    const params = { organizationId: String(named), orderId: String(order) };
    return judge(route, params, ids, data, who, new Headers({ 'X-Organization-Id': String(named) })).organization?.id;
  };
  const within = '/organizations/:organizationId/orders/:orderId/';
  expect(look(user, wholesale, [main, wholesale])).toBe(wholesale);
  expect(look(user, wholesale, [main, wholesale], within)).toBe(wholesale);
  expect(look(cashier, main, [main, wholesale], within)).toBe(main);
  expect(() => look(cashier, main, [wholesale, stranger])).toThrow(/permission/);
  expect(() => look(cashier, main, [wholesale, stranger], within)).toThrow(/not found/);
});

test("a path with products but no store is about the user's current store, also before they have chosen one", () => {
  const { data } = createBackend();
  const user = data.users.find(({ email }) => email.startsWith('manager'));
  const variant = data.shelves.find(({ store }) => store === 102)?.variant ?? 0;
  if (!user) throw new Error('There is no manager.');
  data.users.update(user.id, { store: null });
  // The other store has stocked it first.
  const ids: PathIds = { variant: { of: 'variants', organization: () => [11], store: () => [102, 101] } };
  const route = { path: '/variants/:variantId/', options: { access: 'member' } } as Route;
  const headers = new Headers({ 'X-Organization-Id': '11' });
  const { store } = judge(route, { variantId: String(variant) }, ids, data, user.id, headers);
  expect(store?.id).toBe(authUser(data, user).current_store?.id);
});
