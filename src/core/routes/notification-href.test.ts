import { notificationHref } from './notification-href';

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
  [{ route: '/(app)/(root)/employee/tasks' }, null],
  [{ route: '/sign-in' }, null],
  [{ route: 7 }, null],
  [{}, null],
])('%j leads to %j', ({ route, params }: { route?: unknown; params?: unknown }, target) => {
  expect(notificationHref(route, params)).toEqual(target);
});
