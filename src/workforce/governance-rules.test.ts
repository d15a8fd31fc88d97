/*
 * Checks the rules for suspending, removing and inviting members, the expiry of a partner's
 * request, and the choice of the pending leave request for an organization. Each row of the member
 * table overrides a few fields of `byLeader`, for whom both actions are allowed, so a `false`
 * comes from the changed fields. The expiry tests pass their own dates, so their results don't
 * depend on the day they run.
 */
import {
  canRemoveOrganizationMember,
  canSuspendOrganizationMember,
  invitationalRoles,
  isPartnerGovernanceExpired,
  type MemberAction,
  needsExplicitStoreAssignment,
  partnerGovernanceExpiresAt,
  selectedStoresForInviteRole,
} from './governance-rules';
import { matchesCurrentOrg, selectPendingLeaveForOrg } from './leave-selection';

/**
 * An owner who acts on an employee from the organization's page. `actorIsOrgLeader` is left out,
 * so the rules fall back to `actorIsOwner`.
 */
const byLeader: MemberAction = {
  actorCanManageMembers: true,
  actorIsOwner: true,
  memberRole: 'employee',
  isSelf: false,
  source: 'organization',
};

// The booleans are the expected results for suspending and then for removing. They can differ
// because suspending ignores the source page, while removing needs a leader on the organization's
// page but only the managing permission on a store's page.
test.each<[string, Partial<MemberAction>, boolean, boolean]>([
  ['a leader can suspend and remove an employee', {}, true, true],
  ['a leader can suspend and remove a member with a custom role', { memberRole: 'storekeeper' }, true, true],
  ['a leader can suspend a partner, but not remove them', { memberRole: 'partner' }, true, false],
  ['a partner can’t be removed from a store', { memberRole: 'partner', source: 'store' }, true, false],
  ['nobody can suspend or remove the owner', { memberRole: 'owner' }, false, false],
  ['nobody can suspend or remove themselves', { isSelf: true }, false, false],
  ['a member without a role can’t be suspended or removed', { memberRole: '' }, false, false],
  [
    'a manager can suspend an employee, but not remove them from the organization',
    { actorIsOwner: false },
    true,
    false,
  ],
  ['a manager can remove an employee from their store', { actorIsOwner: false, source: 'store' }, true, true],
  ['`actorIsOrgLeader` replaces `actorIsOwner`', { actorIsOrgLeader: false }, true, false],
  ['a user without the permission can change nobody', { actorCanManageMembers: false, source: 'store' }, false, false],
])('%s', (_, action, maySuspend, mayRemove) => {
  expect(canSuspendOrganizationMember({ ...byLeader, ...action })).toBe(maySuspend);
  expect(canRemoveOrganizationMember({ ...byLeader, ...action })).toBe(mayRemove);
});

test('an invitation offers every role but the owner’s, and partners get no stores', () => {
  const roles = ['owner', 'partner', 'employee', 'storekeeper'].map((name) => ({ name }));
  expect(invitationalRoles(roles).map(({ name }) => name)).toEqual(['partner', 'employee', 'storekeeper']);
  // "Employee" counts because the rule lower-cases the role before it looks it up.
  expect(['Employee', 'storekeeper', 'partner', ''].map(needsExplicitStoreAssignment)).toEqual([
    true,
    false,
    false,
    false,
  ]);
  expect(selectedStoresForInviteRole('Partner', [101])).toEqual([]);
  expect(selectedStoresForInviteRole('employee', [101])).toEqual([101]);
});

test('a partner’s request expires after 30 days', () => {
  // January 31 plus 30 is day 61 of January. Taking off January's 31 days and February's 28 leaves
  // March 2, at the same UTC time.
  expect(partnerGovernanceExpiresAt('2023-01-31T10:00:00Z').toISOString()).toBe('2023-03-02T10:00:00.000Z');
  const expiry = new Date('2024-02-14T10:00:00Z');
  // January 15 plus 30 days is February 14, exactly `expiry`. The rule uses `<=`, so that instant
  // already counts as expired, while a request made one second later is still open.
  expect(isPartnerGovernanceExpired('2024-01-15T10:00:00Z', expiry)).toBe(true);
  expect(isPartnerGovernanceExpired('2024-01-15T10:00:01Z', expiry)).toBe(false);
  // An unreadable date becomes an invalid `Date`, and comparing its NaN gives `false`, so such a
  // request doesn't expire.
  expect(isPartnerGovernanceExpired('soon', expiry)).toBe(false);
});

// An id that is present decides alone, even against an equal name. The name counts only when there
// is no id, and then capitals and outer spaces don't matter.
test.each([
  ['the id in a record, as text', { organization: { id: '12' } }, true],
  ['another id, though the name is the same', { organization_id: 13, organization_name: 'Acme' }, false],
  ['a bare id', { organization: 12 }, true],
  ['no id, the same name', { organization_name: ' ACME ' }, true],
  ['neither', { organization_id: 0 }, false],
])('a request to leave matches the organization by %s', (_, fields, isOurs) => {
  expect(matchesCurrentOrg({ id: 1, status: 'pending', ...fields }, 12, 'Acme')).toBe(isOurs);
});

test('only a pending request in this organization is selected', () => {
  const requests = [
    { id: 1, status: 'pending', organization_id: 13 },
    { id: 2, status: 'withdrawn', organization_id: 12 },
    { id: 3, status: 'PENDING', organization_id: 12 },
  ];
  // Request 1 belongs to another organization and request 2 was withdrawn. Request 3 matches
  // although its status is in capitals, and the next line leaves it out to show that nothing else
  // qualifies.
  expect(selectPendingLeaveForOrg(requests, 12)?.id).toBe(3);
  expect(selectPendingLeaveForOrg(requests.slice(0, 2), 12)).toBeUndefined();
  // A list that hasn't loaded yet selects nothing and doesn't throw.
  expect(selectPendingLeaveForOrg(undefined, 12)).toBeUndefined();
});
