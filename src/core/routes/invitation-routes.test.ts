/*
 * Checks where a route to invitations leads for two users: one who works in a business, and one
 * who has neither a role nor a business.
 */
import type { AuthUser } from '@/records/user';
import { openRoute } from './invitation-routes';

const SET_UP = '/(app)/(root)/onboarding/membership/invitations';
const employee = { id: 1, role: 'employee', current_org: { id: 1, name: 'Acme' } } as AuthUser;
const newcomer = { id: 2 } as AuthUser;

// Only the list and the review page move into the business; the welcome page keeps its onboarding
// address.
test.each([
  [employee, SET_UP, '/org/invitations'],
  [employee, `${SET_UP}/review`, '/org/invitations/review'],
  [employee, `${SET_UP}/welcome`, `${SET_UP}/welcome`],
  [employee, '/org/manager/organization/invitations', '/org/manager/organization/invitations'],
  [newcomer, SET_UP, SET_UP],
])('%j is led from %s to %s', (user, route, open) => {
  expect(openRoute(route, user)).toBe(open);
});
