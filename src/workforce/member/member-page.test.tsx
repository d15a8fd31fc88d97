import { act, screen, waitFor } from '@testing-library/react-native';
import { type Href, router } from 'expo-router';
import { Platform } from 'react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import type { StoreRow } from '../../../dev-backend/stores/rows';
import { signedIn } from '../../../dev-backend/testing';
import { MemberDetailsPage } from './member-page';

const ACME = 11;
const [MAIN, ANNEX] = [101, 102];

type Viewer = 'owner' | 'partner' | 'manager' | 'cashier';
type Backend = ReturnType<typeof createBackend>;

/** The three ids of somebody: of their membership, in the organization's lists, and in those of a store. */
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
const DUTIES = 'Edit responsibilities';
const SUSPEND = 'Suspend member';
const RESTORE = 'Restore member access';
const FROM_STORE = 'Remove from store';
const REMOVE = 'Remove from organization';
const REQUEST = 'Request partner removal';
const ALL = [STORES, ROLE, DUTIES, SUSPEND, RESTORE, FROM_STORE, REQUEST, REMOVE];

const offered = () => ALL.filter((name) => screen.queryByText(name));

test.each<[Viewer, string, number, string[]]>([
  ['owner', 'cashier', 0, [STORES, ROLE, DUTIES, SUSPEND, REMOVE]],
  ['owner', 'cashier', MAIN, [STORES, ROLE, DUTIES, SUSPEND, FROM_STORE, REMOVE]],
  ['owner', 'suspended', 0, [STORES, ROLE, DUTIES, RESTORE, REMOVE]],
  ['owner', 'former', 0, [STORES, ROLE, DUTIES, SUSPEND, REMOVE]],
  ['owner', 'partner', 0, [DUTIES, SUSPEND, REQUEST]],
  ['owner', 'owner', 0, []],
  ['partner', 'owner', 0, [DUTIES]],
  ['partner', 'copartner', 0, [DUTIES, SUSPEND, REQUEST]],
  ['partner', 'storekeeper', ANNEX, [STORES, ROLE, DUTIES, SUSPEND, FROM_STORE, REMOVE]],
  ['manager', 'cashier', 0, [STORES, ROLE, DUTIES, SUSPEND]],
  ['manager', 'cashier', MAIN, [STORES, ROLE, DUTIES, SUSPEND, FROM_STORE]],
  ['manager', 'former', 0, [STORES, ROLE, DUTIES, SUSPEND]],
  ['manager', 'partner', 0, [DUTIES, SUSPEND, REQUEST]],
  ['cashier', 'cashier', MAIN, []],
])('the %s sees of the %s, from store %d: %j', async (viewer, name, store, buttons) => {
  const { see } = await openMember(viewer, name, { store });
  await see('Performance');
  expect(offered()).toEqual(buttons);
});

test('whoever is removed at once is gone from every list, before these are loaded anew', async () => {
  const { press, see, openTab, type, path, backend, asked, holdReplies } = await openApp('/org/manager/organization', {
    as: 'owner',
  });
  const { membership } = idsOf(backend, 'cashier');
  await openTab('members');
  await press('Samuel adeyemi');
  await press(REMOVE);
  await type('Effective last day (optional)', '2020-01-01');
  await press('Schedule removal');
  await see('The last day is over already.');
  expect(backend.data.members.get(membership)?.status).toBe('active');

  await type('Effective last day (optional)', ' ');
  backend.setFaults([{ method: 'DELETE', path: '/organizations/*/members/*/', drop: 'request', times: 1 }]);
  await press('Remove now');
  await see(/^No answer came/);
  const release = holdReplies(`/organizations/${ACME}/members/`);
  await press('Remove now');
  await waitFor(() => expect(path()).toBe('/org/manager/organization'));
  await see('Ngozi eze');
  expect(screen.queryByText('Samuel adeyemi')).toBeNull();
  // The record that is gone is not asked for: that would end in an alert after a success.
  const after = asked().slice(asked().lastIndexOf(`DELETE /organizations/${ACME}/members/${membership}/`));
  expect(after.filter((call) => /members.*profile/.test(call))).toEqual([]);
  release();
});

test('a refusal that comes late says whom it is about', async () => {
  const page = await openMember('owner', 'cashier');
  const fault = { method: 'POST', path: '**/suspend/', status: 400, body: { detail: 'Try it later.' } };
  const answer = page.holdCall(fault);
  await page.press(SUSPEND);
  await page.press('Suspend');
  await waitFor(() => expect(page.asked().join()).toMatch('/suspend/'));
  await act(async () => router.push('/elsewhere' as Href));
  answer();
  await page.see('Samuel adeyemi: Try it later.');
});

test('whoever opens a member again sees what a colleague has done with them since', async () => {
  const page = await openApp('/org/manager/organization', { as: 'owner' });
  await page.openTab('members');
  await page.press('Samuel adeyemi');
  await page.see(SUSPEND);
  await act(async () => router.back());
  const path = `/organizations/${ACME}/members/${idsOf(page.backend, 'cashier').membership}/suspend/`;
  expect((await signedIn(page.backend, 'partner', ACME).call('POST', path, {})).status).toBe(204);
  await page.press('Samuel adeyemi');
  await page.see(RESTORE);
});

test('whoever was removed by a press without an answer is gone, and the next press says so', async () => {
  const { press, see, backend, asked } = await openMember('owner', 'cashier');
  backend.setFaults([{ method: 'DELETE', path: '/organizations/*/members/*/', drop: 'reply', times: 1 }]);
  await press(REMOVE);
  await press('Remove now');
  await see(/^No answer came/);
  await press('Remove now');
  await see('Samuel adeyemi is no longer a member.');
  expect(asked().filter((call) => call.startsWith('DELETE'))).toHaveLength(1);
});

test('whoever has come back is not told to be gone on the page of their earlier time', async () => {
  const backend = createBackend();
  const { members, memberProfiles } = backend.data;
  const earlier = members.get(idsOf(backend, 'cashier').membership);
  if (!earlier) throw new Error('There is no cashier');
  const { id: _, ...job } = earlier;
  const { press, see } = await openMember('owner', 'cashier', { backend });
  await see('Performance');
  members.update(earlier.id, { status: 'inactive', ended_at: '2026-01-01T00:00:00.000Z' });
  const back = members.insert(job);
  memberProfiles.insert({ membership: back.id });
  await press(REMOVE);
  await press('Remove now');
  await see('Samuel adeyemi has come back since. Look for them among the active members.');
  expect(back.status).toBe('active');
});

test('whoever is to leave later, or may not work, is marked on the list, and the page tells the day', async () => {
  const { press, see, openTab, type, path } = await openApp('/org/manager/organization', { as: 'owner' });
  await openTab('members');
  await see('Suspended');
  expect(screen.queryByText('Leaving')).toBeNull();
  await press('Samuel adeyemi');
  await press(REMOVE);
  await type('Effective last day (optional)', '2099-05-10');
  await press('Schedule removal');
  await waitFor(() => expect(path()).toBe('/org/manager/organization'));
  await see('Leaving');
  await press('Samuel adeyemi');
  await see('Leaves on May 10, 2099');
});

test.each([
  ['another day', '2099-05-10', 'Schedule removal', { last_day: '2099-05-10', ended_at: null }],
  ['their removal at once', '', 'Remove now', { ended_at: expect.any(String) }],
])('a last day that a partner has set meanwhile is shown before %s takes its place', async (_, day, button, after) => {
  const { press, see, type, renew, backend } = await openMember('owner', 'cashier');
  const { members } = backend.data;
  const { membership } = idsOf(backend, 'cashier');
  await press(REMOVE);
  await type('Effective last day (optional)', day);
  members.update(membership, { last_day: '2099-06-01' });
  // The page beneath shows it, but not the window.
  await renew();
  await press(button);
  await see('By now Samuel adeyemi leaves on Jun 1, 2099. Press again to change that.');
  expect(members.get(membership)).toMatchObject({ last_day: '2099-06-01', ended_at: null });
  await press(button);
  await waitFor(() => expect(members.get(membership)).toMatchObject(after));
});

test('a role that changed while the stores didn’t is told as just that', async () => {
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

test('whoever looks again reads that a partner has suspended somebody meanwhile', async () => {
  // A browser has a button for it.
  jest.replaceProperty(Platform, 'OS', 'web');
  const { backend, press, see } = await openMember('owner', 'cashier');
  await see('Status: Active');
  const { membership } = idsOf(backend, 'cashier');
  const path = `/organizations/${ACME}/members/${membership}/suspend/`;
  expect((await signedIn(backend, 'partner', ACME).call('POST', path, {})).status).toBe(204);
  await press('Refresh');
  await see('Status: Suspended');
  await see(RESTORE);
});

test('duties and stores that a colleague gives or takes meanwhile stand, whatever is saved here', async () => {
  const backend = createBackend();
  const { membership } = idsOf(backend, 'manager');
  const { members, storeMembers, responsibilities, stores } = backend.data;
  const [first = 0, second = 0, third = 0] = responsibilities.where('organization', ACME).map(({ id }) => id);
  const nameOf = (id: number) => responsibilities.get(id)?.name ?? '';
  members.update(membership, { responsibilities: [first] });
  const { press } = await openMember('owner', 'manager', { backend });
  const partner = signedIn(backend, 'partner', ACME);
  const path = `/organizations/${ACME}/members/${membership}/`;

  await press(DUTIES);
  await press(nameOf(third));
  await partner.call('PUT', `${path}responsibilities/`, { responsibility_ids: [second] });
  await press('Save');
  await waitFor(() => expect(members.get(membership)?.responsibilities).toEqual([second, third]));

  const { id: _, ...likeMain } = stores.where('organization', ACME)[0] as StoreRow;
  const { id: ikeja } = stores.insert({ ...likeMain, name: 'Ikeja' });
  await press(STORES);
  await press(/^Assign stores,/);
  await press('Ikeja');
  await press('Close');
  await partner.call('POST', `${path}transfer/`, { store_ids: [ANNEX] });
  await press('Save');
  const placesOf = () => storeMembers.where('membership', membership).map(({ store }) => store);
  await waitFor(() => expect(placesOf()).toEqual([ANNEX, ikeja]));
});

test('stores that were assigned without an answer, and put back by a colleague, are not assigned again unseen', async () => {
  const { press, see, backend, asked, holdCall } = await openMember('owner', 'cashier');
  const { membership } = idsOf(backend, 'cashier');
  const path = `/organizations/${ACME}/members/${membership}/transfer/`;
  const storesNow = () => backend.data.storeMembers.where('membership', membership).map(({ store }) => store);
  await press(STORES);
  await press(/^Assign stores,/);
  await press('Annex');
  const arrive = holdCall({ method: 'POST', path, drop: 'reply' });
  await press('Save');
  await waitFor(() => expect(asked().at(-1)).toBe(`POST ${path}`));
  backend.addFault({ method: 'GET', path: '/organizations/**', drop: 'request' });
  arrive();
  await see(/^No answer came/);
  backend.setFaults([]);
  expect(storesNow()).toEqual([ANNEX]);
  await signedIn(backend, 'partner', ACME).call('POST', path, { store_ids: [MAIN] });
  await press('Save');
  await see('By now this is “Main”. Save again to keep yours.');
  expect(storesNow()).toEqual([MAIN]);
  await press('Save');
  await waitFor(() => expect(storesNow()).toEqual([ANNEX]));
});

test('duties that were picked and not saved are asked about before the page is left', async () => {
  const { press, see, path, backend } = await openMember('owner', 'cashier');
  const [duty] = backend.data.responsibilities.where('organization', ACME);
  await press(DUTIES);
  await press(duty?.name ?? '');
  await act(async () => router.replace('/elsewhere' as Href));
  await see('Discard changes?');
  await press('Discard');
  await waitFor(() => expect(path()).toBe('/elsewhere'));
});

test('a role that a colleague has given a member meanwhile is asked about', async () => {
  const { press, see, doubleTap, backend } = await openMember('owner', 'storekeeper');
  const { data } = backend;
  const { membership } = idsOf(backend, 'storekeeper');
  const roleNow = () => data.roles.get(data.members.get(membership)?.role)?.name;
  await press(ROLE);
  await press(/^Role,/);
  await press('Employee');
  const path = `/organizations/${ACME}/members/${membership}/change-role/`;
  await signedIn(backend, 'partner', ACME).call('POST', path, { role_name: 'admin' });
  await doubleTap('Update');
  await see('By now this is “Admin”. Save again to keep yours.');
  expect(roleNow()).toBe('admin');
  await press('Update');
  await waitFor(() => expect(roleNow()).toBe('employee'));
});

test('while only the stores are changed, a role that a colleague takes away is not given back, or called changed', async () => {
  const { press, see, backend, asked, holdCall } = await openMember('owner', 'manager');
  const { data } = backend;
  const { membership } = idsOf(backend, 'manager');
  const path = `/organizations/${ACME}/members/${membership}/`;
  await press(ROLE);
  await press(/^Assign stores,/);
  await press('Annex');
  await press('Close');
  const arrive = holdCall({ method: 'POST', path: `${path}*/` });
  await press('Update');
  await waitFor(() => expect(asked().at(-1)).toMatch(`POST ${path}`));
  await signedIn(backend, 'partner', ACME).call('POST', `${path}change-role/`, { role_name: 'employee' });
  data.stores.remove(MAIN);
  arrive();
  await see(/One of these stores does not exist/);
  expect(data.roles.get(data.members.get(membership)?.role)?.name).toBe('employee');
  expect(screen.queryByText(/The role was changed/)).toBeNull();
});

test('an admin who gets one more store keeps the others, however slow the roles are to load', async () => {
  const { press, see, backend, holdReplies } = await openMember('owner', 'manager');
  const { storeMembers, stores } = backend.data;
  const { membership } = idsOf(backend, 'manager');
  const { id: _, ...likeMain } = stores.where('organization', ACME)[0] as StoreRow;
  const { id: ikeja } = stores.insert({ ...likeMain, name: 'Ikeja' });
  const answer = holdReplies(`/organizations/${ACME}/roles/`);
  await press(ROLE);
  await press(/^Assign stores/);
  await press('Ikeja');
  await press('Close');
  answer();
  await see('Capabilities of Admin');
  await press('Update');
  await waitFor(() => expect(screen.queryByText('Update')).toBeNull());
  expect(storeMembers.where('membership', membership).map(({ store }) => store)).toEqual([MAIN, ANNEX, ikeja]);
});

test('nobody gets a role in a store that the form did not show', async () => {
  const { press, see, backend } = await openMember('owner', 'storekeeper');
  const { data } = backend;
  const { membership } = idsOf(backend, 'storekeeper');
  const jobNow = () => ({
    role: data.roles.get(data.members.get(membership)?.role)?.name,
    stores: data.storeMembers.where('membership', membership).map(({ store }) => store),
  });
  await press(ROLE);
  await press(/^Role,/);
  await press('Admin');
  const path = `/organizations/${ACME}/members/${membership}/transfer/`;
  await signedIn(backend, 'partner', ACME).call('POST', path, { store_ids: [MAIN] });
  await press('Update');
  await see('By now this is “Main”.');
  expect(jobNow()).toEqual({ role: 'storekeeper', stores: [MAIN] });
  await press('Update');
  await waitFor(() => expect(jobNow()).toEqual({ role: 'admin', stores: [MAIN] }));
});

test('nobody is told to look at stores that go with no such role', async () => {
  const { press, backend } = await openMember('owner', 'cashier');
  const { data } = backend;
  const { membership } = idsOf(backend, 'cashier');
  await press(ROLE);
  await press(/^Role,/);
  await press('Storekeeper');
  const path = `/organizations/${ACME}/members/${membership}/transfer/`;
  await signedIn(backend, 'partner', ACME).call('POST', path, { store_ids: [ANNEX] });
  await press('Update');
  await waitFor(() => expect(data.roles.get(data.members.get(membership)?.role)?.name).toBe('storekeeper'));
  expect(data.storeMembers.where('membership', membership).map(({ store }) => store)).toEqual([ANNEX]);
});

test('what the backend refuses is told in its words', async () => {
  const backend = createBackend();
  const { press, see } = await openMember('manager', 'cashier', { backend });
  await see(SUSPEND);
  const { membership } = idsOf(backend, 'cashier');
  await signedIn(backend, 'owner').call('DELETE', `/organizations/${ACME}/members/${membership}/`);
  await press(SUSPEND);
  await press('Suspend');
  await see('This person is no longer a member.');
});

test('whoever goes to another store leaves the one from which they were opened', async () => {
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

test('whoever works in the store no longer can’t be removed from it, and the page says so', async () => {
  const { press, see, backend } = await openMember('manager', 'cashier', { store: MAIN });
  await see(FROM_STORE);
  const path = `/organizations/${ACME}/members/${idsOf(backend, 'cashier').membership}/transfer/`;
  await signedIn(backend, 'owner').call('POST', path, { store_ids: [ANNEX] });
  await press(FROM_STORE);
  await press('Remove');
  await see('Member not found.');
});
