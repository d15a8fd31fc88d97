/** @jest-environment node */
import { createBackend } from '../backend';
import { judge, type PathIds } from './place';
import type { Route } from './route';

test('what two organizations share is seen by both, each at home, and by nobody else', () => {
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
