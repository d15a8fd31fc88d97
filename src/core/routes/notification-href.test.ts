import { isBuilt } from './is-built';
import { notificationHref } from './notification-href';

jest.mock('./is-built', () => ({ isBuilt: jest.fn(() => true) }));

test.each([
  [{ route: '/org/store' }, '/org/store'],
  [{ route: ' /org/store ', params: {} }, '/org/store'],
  [{ route: '/org/store', params: ['7'] }, '/org/store'],
  [
    { route: '/org/customers/[customerId]', params: { customerId: '7' } },
    { pathname: '/org/customers/[customerId]', params: { customerId: '7' } },
  ],
  [{ route: 'https://elsewhere.example' }, null],
  [{ route: '/org/announcements' }, null],
  [{ route: '/sign-in' }, null],
  [{ route: 7 }, null],
  [{}, null],
])('%j leads to %j', ({ route, params }: { route?: unknown; params?: unknown }, target) => {
  expect(notificationHref(route, params)).toEqual(target);
});

test.each([
  ['/org/wallet/transactions/7?from=push', '/org/wallet/transactions/[id]'],
  ['/(app)/(root)/org/wallet', '/org/wallet'],
  ['/org/manager/store/attendance', '/org/manager/store/attendance'],
])('%s leads nowhere before its page is there', (route, missing) => {
  jest.mocked(isBuilt).mockImplementation((page) => page !== missing);
  expect(notificationHref(route)).toBeNull();
});
