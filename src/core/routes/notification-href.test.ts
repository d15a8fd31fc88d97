/*
 * Checks which page a notification opens: first the routes that are accepted, cleaned or refused
 * without a user, then how invitations depend on the user.
 */
import type { AuthUser } from '@/records/user';
import { notificationHref } from './notification-href';

// Parameters change the result only if they are a record with entries: `{}` and `['7']` both leave
// the bare path.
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
])('%j leads to %j', (payload, page) => {
  expect(notificationHref(payload, null)).toEqual(page);
});

const SET_UP = '/(app)/(root)/onboarding/membership/invitations';
const employee = { id: 1, role: 'employee', current_org: { id: 1, name: 'Acme' } } as AuthUser;
const newcomer = { id: 2 } as AuthUser;

// The pattern only looks ahead at "/review" and doesn't consume it, so the ending survives the
// replacement. "/welcome" doesn't match, so that route stays whole.
test.each([
  [employee, SET_UP, '/org/invitations'],
  [employee, `${SET_UP}/review`, '/org/invitations/review'],
  [employee, `${SET_UP}/welcome`, `${SET_UP}/welcome`],
  [employee, '/org/manager/organization/invitations', '/org/manager/organization/invitations'],
  [newcomer, SET_UP, SET_UP],
])('%j is led from %s to %s', (user, route, page) => {
  expect(notificationHref({ route }, user)).toBe(page);
});
