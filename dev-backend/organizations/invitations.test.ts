/** @jest-environment node */
import { createBackend } from '../backend';
import { cancelOrders, signedIn } from '../testing';

/**
 * One backend serves all tests here, and `data` gives direct access to its rows, so a test can set
 * up states that the routes would refuse.
 */
const backend = createBackend();
const { data } = backend;
const acme = 11;
const [main, annex] = [101, 102];
const path = `/organizations/${acme}/invitations/`;

beforeEach(() => backend.reset());

/**
 * An unknown role gives 0, whereas an unknown invitation throws below.
 */
const roleOf = (name: string) => data.roles.find((row) => row.name === name && row.organization === acme)?.id ?? 0;
const invitationOf = (email: string) => {
  const row = data.invitations.find((invitation) => invitation.email === email);
  if (!row) throw new Error(`${email} is not invited`);
  return row;
};

// Each case runs twice, once as a new invitation and once as a repeated one, and both must be
// refused with the same sentence.
test.each([
  ['manager', 'busy@acme.example', 'partner', 'Only leaders can invite a partner.'],
  ['owner', 'suspended@acme.example', 'employee', 'This person is suspended. Restore their access instead.'],
  ['owner', 'cashier@acme.example', 'employee', 'This person is already a member.'],
  ['owner', 'invited@acme.example', 'employee', 'This person already has an open invitation.'],
])('the %s can invite %s as %s neither for the first time nor again', async (who, email, role, reason) => {
  const { call } = signedIn(backend, who);
  const stores = role === 'partner' ? [] : [main];
  const again = invitationOf('busy@acme.example');
  // Reinvite takes no body and reads the stored row, so the e-mail, role and stores under test
  // have to be written there.
  data.invitations.update(again.id, { email, role: roleOf(role), stores });
  const first = { email, role_id: roleOf(role), stores, note: '', responsibility_ids: [] };
  for (const reply of [await call('POST', path, first), await call('POST', `${path}${again.id}/reinvite/`)]) {
    // Flattening the values drops the field name, so `detail` and a field such as `role_id` are
    // checked alike. The reason must also be the only one.
    expect([reply.status, Object.values(reply.body).flat()]).toEqual([400, [reason]]);
  }
});

test('whoever was suspended since they were invited gets no second place', async () => {
  const invitation = invitationOf('invited@acme.example');
  // Points an open invitation at a suspended member, as if the suspension had come after the
  // invitation.
  data.invitations.update(invitation.id, { email: 'suspended@acme.example' });
  const { call, user } = signedIn(backend, 'suspended');
  expect((await call('POST', `/invitations/${invitation.id}/accept/`)).status).toBe(400);
  // There must still be exactly one membership, with its status unchanged.
  expect(data.members.where('user', user.id).map(({ status }) => status)).toEqual(['suspended']);
});

test('an invitation forgets a store that is deleted', async () => {
  const invitation = invitationOf('invited@acme.example');
  // Both stores are on the invitation before one of them is deleted.
  data.invitations.update(invitation.id, { stores: [annex, main] });
  cancelOrders(data);
  const owner = signedIn(backend, 'owner');
  const deletion = await owner.call('DELETE', `/stores/${annex}/`);
  expect(deletion.body).toBe('');
  const { call, user } = signedIn(backend, 'invited');
  await call('POST', `/invitations/${invitation.id}/accept/`);
  const place = data.members.where('user', user.id)[0];
  // Accepting comes after the deletion, so of annex and main only main may be assigned.
  expect(data.storeMembers.where('membership', place?.id ?? 0).map(({ store }) => store)).toEqual([main]);
});

test('a deleted role keeps its name where it was given, and nobody else gets it', async () => {
  const role = roleOf('storekeeper');
  const [keeper] = data.members.filter((row) => row.role === role);
  const invitation = invitationOf('invited@acme.example');
  data.invitations.update(invitation.id, { role });
  const { call } = signedIn(backend, 'owner');
  const member = `/organizations/${acme}/members/${keeper?.id}/`;
  // A suspended member still holds the role, so deleting it is refused with 400. Once the member
  // is removed, the same request gives 204.
  await call('POST', `${member}suspend/`, {});
  expect((await call('DELETE', `/organizations/${acme}/roles/${role}/`)).status).toBe(400);
  await call('DELETE', member);
  expect((await call('DELETE', `/organizations/${acme}/roles/${role}/`)).status).toBe(204);

  const { body: past } = await call('GET', `/organizations/${acme}/members/?status=past`);
  const { body: invitations } = await call('GET', path);
  const rolesOf = (rows: { role: string }[]) => rows.map((row) => row.role);
  // Both lists are read after the role was deleted, and each must still show its name.
  expect([rolesOf(past), rolesOf(invitations)]).toEqual(Array(2).fill(expect.arrayContaining(['storekeeper'])));
  // The invitation still points to the deleted role, so accepting it must fail.
  const { body } = await signedIn(backend, 'invited').call('POST', `/invitations/${invitation.id}/accept/`);
  expect(body.detail).toBe('The role of this invitation no longer exists. Ask for a new one.');
});
