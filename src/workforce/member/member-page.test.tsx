import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { MemberDetailsPage } from './member-page';

const ACME = 11;
const [MAIN, ANNEX] = [101, 102];

type Viewer = 'owner' | 'partner' | 'manager' | 'cashier';
type Backend = ReturnType<typeof createBackend>;

/** The ids of a member: of the membership, in the organization's lists, and in the lists of a store. */
function idsOf({ data }: Backend, name: string, store = MAIN) {
  const user = data.users.find(({ email }) => email === `${name}@acme.example`);
  const membership = data.members.find((row) => row.user === user?.id && row.organization === ACME);
  const places = data.storeMembers.filter((row) => row.membership === membership?.id);
  return {
    membership: membership?.id ?? 0,
    profile: data.memberProfiles.find((row) => row.membership === membership?.id)?.id ?? 0,
    place: places.find((row) => row.store === store)?.id ?? 0,
  };
}

function openMember(as: Viewer, name: string, { store = 0, backend = createBackend() } = {}) {
  const { profile, place } = idsOf(backend, name, store);
  const params = store
    ? { memberId: place, source: 'store', storeId: store }
    : { memberId: profile, source: 'organization' };
  return openPage(MemberDetailsPage, { as, params, backend });
}

const ROLE = 'Change role';
const STORES = 'Assign new stores';
const RESPONSIBILITIES = 'Edit responsibilities';
const SUSPEND = 'Suspend member';
const RESTORE = 'Restore member access';
const FROM_STORE = 'Remove from store';
const REMOVE = 'Remove from organization';
const REQUEST = 'Request partner removal';
const ALL = [STORES, ROLE, RESPONSIBILITIES, SUSPEND, RESTORE, FROM_STORE, REQUEST, REMOVE];

const offered = () => ALL.filter((name) => screen.queryByText(name));

test.each<[Viewer, string, number, string[]]>([
  ['owner', 'cashier', 0, [STORES, ROLE, RESPONSIBILITIES, SUSPEND, REMOVE]],
  ['owner', 'cashier', MAIN, [STORES, ROLE, RESPONSIBILITIES, SUSPEND, FROM_STORE, REMOVE]],
  ['owner', 'suspended', 0, [STORES, ROLE, RESPONSIBILITIES, RESTORE, REMOVE]],
  ['owner', 'former', 0, [STORES, ROLE, RESPONSIBILITIES, SUSPEND, REMOVE]],
  ['owner', 'partner', 0, [RESPONSIBILITIES, SUSPEND, REQUEST]],
  ['owner', 'owner', 0, []],
  ['partner', 'owner', 0, [RESPONSIBILITIES]],
  ['partner', 'copartner', 0, [RESPONSIBILITIES, SUSPEND, REQUEST]],
  ['partner', 'storekeeper', ANNEX, [STORES, ROLE, RESPONSIBILITIES, SUSPEND, FROM_STORE, REMOVE]],
  ['manager', 'cashier', 0, [STORES, ROLE, RESPONSIBILITIES, SUSPEND]],
  ['manager', 'cashier', MAIN, [STORES, ROLE, RESPONSIBILITIES, SUSPEND, FROM_STORE]],
  ['manager', 'former', 0, [STORES, ROLE, RESPONSIBILITIES, SUSPEND]],
  ['manager', 'partner', 0, [RESPONSIBILITIES, SUSPEND, REQUEST]],
  ['cashier', 'cashier', MAIN, []],
])('the %s can change the %s, opened from store %d, with %j', async (viewer, name, store, buttons) => {
  const { see } = await openMember(viewer, name, { store });
  await see('Performance');
  expect(offered()).toEqual(buttons);
});

test('a removed member leaves the list, and a refused removal keeps them', async () => {
  const { press, see, openTab, type, path, backend, asked } = await openApp('/org/manager/organization', {
    as: 'owner',
  });
  const { membership } = idsOf(backend, 'cashier');
  await openTab('members');
  await press('Samuel Adeyemi');
  await press(REMOVE);
  await type('Effective last day (optional)', '2020-01-01');
  await press('Schedule removal');
  await see('The last day is over already.');
  expect(backend.data.members.get(membership)?.status).toBe('active');

  await type('Effective last day (optional)', ' ');
  await press('Remove now');
  await waitFor(() => expect(path()).toBe('/org/manager/organization'));
  await waitFor(() => expect(screen.queryByText('Samuel Adeyemi')).toBeNull());
  const call = `DELETE /organizations/${ACME}/members/${membership}/`;
  expect(asked().filter((one) => one === call)).toHaveLength(1);
  // To load the deleted record would raise an alert after a success.
  expect(
    asked()
      .slice(asked().indexOf(call))
      .filter((one) => /members.*profile/.test(one)),
  ).toEqual([]);
});

test('a suspension shows before the member has reloaded', async () => {
  const { press, see, backend, holdReplies } = await openMember('owner', 'cashier');
  await press(SUSPEND);
  const release = holdReplies(`/members/${idsOf(backend, 'cashier').profile}/profile/`);
  await press('Suspend');
  await see(RESTORE);
  release();
});

test('a refusal shows the backend’s reason, and the page reloads', async () => {
  const { press, see, backend } = await openMember('manager', 'cashier');
  await see(SUSPEND);
  const { membership } = idsOf(backend, 'cashier');
  await signedIn(backend, 'owner').call('DELETE', `/organizations/${ACME}/members/${membership}/`);
  await press(SUSPEND);
  await press('Suspend');
  await see('This person is no longer a member.');
  await see('Status: Inactive');
});

test('adding a store to an admin sends one call', async () => {
  const backend = createBackend();
  const { membership } = idsOf(backend, 'manager');
  const placesOf = () => backend.data.storeMembers.where('membership', membership).map(({ store }) => store);
  backend.data.storeMembers.removeWhere((row) => row.membership === membership && row.store === ANNEX);
  const { press, asked } = await openMember('owner', 'manager', { backend });
  await press(ROLE);
  await press(/^Assign stores,/);
  await press('Annex');
  await press('Close');
  await press('Update');
  await waitFor(() => expect(placesOf()).toContain(ANNEX));
  expect(asked().filter((call) => /POST.*members/.test(call))).toEqual([
    `POST /organizations/${ACME}/members/${membership}/transfer/`,
  ]);
});

test('if only the stores are refused, the message says that the role was changed', async () => {
  const { press, see, backend } = await openMember('owner', 'storekeeper');
  const { membership } = idsOf(backend, 'storekeeper');
  const path = `/organizations/${ACME}/members/${membership}/transfer/`;
  backend.setFaults([{ method: 'POST', path, status: 400, body: { detail: 'This store is closed.' } }]);
  await press(ROLE);
  await press(/^Role,/);
  await press('Employee');
  await press('Update');
  await see('The role was changed, but the stores were not: This store is closed.');
  await waitFor(() => expect(screen.getAllByText('Employee').length).toBeGreaterThan(0));
});

test('moving a member to another store closes their page in the old store', async () => {
  const { press, path, backend, asked } = await openMember('manager', 'cashier', { store: MAIN });
  const { membership } = idsOf(backend, 'cashier');
  await press(STORES);
  await press(/^Assign stores,/);
  await press('Annex');
  await press('Save');
  await waitFor(() => expect(path()).toBe(`/org/manager/store/${MAIN}`));
  expect(backend.data.storeMembers.where('membership', membership)).toMatchObject([{ store: ANNEX }]);
  const after = asked().slice(asked().lastIndexOf(`POST /organizations/${ACME}/members/${membership}/transfer/`));
  expect(after.filter((call) => /members.*profile/.test(call))).toEqual([]);
});
