import { resolveMemberMutationTarget, resolveOrgMembershipId } from './member-identifiers';

test.each([
  [{ organization_member_id: 0, membership_id: 7, id: 3 }, 7, 7],
  [{ organization_member_id: '15' as unknown as number, id: 3 }, 15, 15],
  [{ id: 9 }, 9, undefined],
  [{ id: 4, membership_id: -1 }, 4, undefined],
  [undefined, undefined, undefined],
])('the membership id of %j', (member, fromOrganization, fromStore) => {
  expect(resolveOrgMembershipId(member)).toBe(fromOrganization);
  expect(resolveOrgMembershipId(member, { source: 'organization' })).toBe(fromOrganization);
  expect(resolveOrgMembershipId(member, { source: 'store' })).toBe(fromStore);
});

test('a change of a member needs the id of an organization', () => {
  expect(resolveMemberMutationTarget({ orgId: '12', member: { id: 9 } })).toEqual({ orgId: 12, membershipId: 9 });
  for (const orgId of [0, undefined, 'acme', Number.POSITIVE_INFINITY]) {
    expect(resolveMemberMutationTarget({ orgId, member: { id: 9 } })).toBeUndefined();
  }
});
