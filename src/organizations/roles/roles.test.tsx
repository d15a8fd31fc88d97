import { act, screen, waitFor } from '@testing-library/react-native';
import { Text } from 'react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { OrganizationProfile } from '../profile/organization-profile';
import { useOrgRoles } from '../queries';
import { RolesSection } from './roles-section';

const ORG = 11;

function Roles() {
  const { refetch } = useOrgRoles(ORG);
  return (
    <>
      <Text onPress={() => void refetch()}>in the background</Text>
      <RolesSection orgId={ORG} />
    </>
  );
}

const open = (as: 'owner' | 'partner' | 'manager' = 'owner', backend = createBackend()) =>
  openPage(Roles, { as, backend });
type OpenPage = Awaited<ReturnType<typeof open>>;

const roleNamed = ({ backend }: OpenPage, wanted: string) =>
  backend.data.roles.find(({ name, organization }) => organization === ORG && name === wanted);
const isTicked = (right: string) => screen.getByLabelText(right).props.accessibilityState?.checked;

test('ticks that are not saved outlive whatever others do, and a tap beside them', async () => {
  const page = await open();
  await page.press('Employee');
  await page.see('2 members');
  await page.press('Make sales');
  expect(isTicked('Make sales')).toBe(false);

  const employee = roleNamed(page, 'employee');
  const partner = signedIn(page.backend, 'partner', ORG);
  const permissions = [...(employee?.permissions ?? []), 'sale.reverse'];
  await partner.call('PUT', `/organizations/${ORG}/roles/${employee?.id}/permissions/`, { permissions });
  await page.press('in the background');
  await waitFor(() => expect(isTicked('Return and exchange sold items')).toBe(true));
  expect(isTicked('Make sales')).toBe(false);

  await page.press('Storekeeper');
  await page.see('What you changed for “Employee” will be forgotten.');
  await page.press('Cancel');
  await page.doubleTap('Save permissions');
  await page.see('Permissions updated.');
  expect(page.asked().filter((call) => call.startsWith('PUT'))).toHaveLength(2);
  expect(employee?.permissions).toContain('sale.reverse');
  expect(employee?.permissions).not.toContain('sale.create');
  await page.press('Storekeeper');
  await page.see('Rename');
});

test('what a colleague has taken from a role or given to it meanwhile stands, whatever is saved here', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Return and exchange sold items');
  const employee = roleNamed(page, 'employee');
  const others = (employee?.permissions ?? []).filter((right) => right !== 'sale.create');
  page.backend.data.roles.update(employee?.id ?? 0, { permissions: [...others, 'expense.view'] });
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(employee?.permissions.toSorted()).toEqual([...others, 'expense.view', 'sale.reverse'].toSorted());
  await waitFor(() => expect(isTicked('Make sales')).toBe(false));
});

test('a tick that was taken back is no wish, whatever a colleague decides since', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Make sales');
  await page.press('Make sales');
  const employee = roleNamed(page, 'employee');
  const left = (employee?.permissions ?? []).filter((right) => right !== 'sale.create');
  page.backend.data.roles.update(employee?.id ?? 0, { permissions: left });
  await page.press('Return and exchange sold items');
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(employee?.permissions.toSorted()).toEqual([...left, 'sale.reverse'].toSorted());
});

/** It is booked, and nothing can be read just then. */
async function saveWithoutAnswer({ backend, press, see }: OpenPage) {
  const path = '/organizations/*/roles/';
  backend.setFaults([
    { method: 'PUT', path: '/organizations/*/roles/*/permissions/', drop: 'reply', times: 1 },
    { method: 'GET', path, times: 1 },
    { method: 'GET', path, drop: 'request' },
  ]);
  await press('Save permissions');
  await see(/^No answer came/);
  backend.setFaults([]);
}

test('a right that was given without an answer is taken back by the same tick', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Return and exchange sold items');
  await saveWithoutAnswer(page);
  expect(roleNamed(page, 'employee')?.permissions).toContain('sale.reverse');
  await page.press('Return and exchange sold items');
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(roleNamed(page, 'employee')?.permissions).not.toContain('sale.reverse');
});

test('a right that was taken without an answer, and that a colleague has given back, is not taken again unseen', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Make sales');
  await saveWithoutAnswer(page);
  const employee = roleNamed(page, 'employee');
  const left = employee?.permissions ?? [];
  expect(left).not.toContain('sale.create');
  page.backend.data.roles.update(employee?.id ?? 0, { permissions: [...left, 'sale.create'] });
  await page.press('Save permissions');
  await page.see('What is saved differs from this in “Make sales”. Look at it again, then save.');
  expect(employee?.permissions).toContain('sale.create');
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(employee?.permissions).not.toContain('sale.create');
});

test('while ticks are being saved, no others are taken', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Make sales');
  const answer = page.holdReplies('/permissions/');
  await page.press('Save permissions');
  await waitFor(() => expect(screen.getByLabelText('Make sales')).toBeDisabled());
  answer();
  await page.see('Permissions updated.');
  expect(screen.getByLabelText('Make sales')).toBeEnabled();
});

test('a name that a colleague has given a role meanwhile is not lost unseen', async () => {
  const page = await open();
  await page.press('Storekeeper');
  await page.press('Rename');
  await page.type('Enter new role name', 'keeper');
  const role = roleNamed(page, 'storekeeper');
  page.backend.data.roles.update(role?.id ?? 0, { name: 'stock clerk' });
  await page.doubleTap('Save');
  await page.see('By now this is “stock clerk”. Save again to keep yours.');
  expect(role?.name).toBe('stock clerk');
  await page.press('Save');
  await page.see('Keeper');
});

test('a role that a colleague has made another one of by its name gets no rights unseen', async () => {
  const page = await open();
  await page.press('Storekeeper');
  await page.press('Return and exchange sold items');
  const role = roleNamed(page, 'storekeeper');
  const partner = signedIn(page.backend, 'partner', ORG);
  await partner.call('PATCH', `/organizations/${ORG}/roles/${role?.id}/`, { name: 'trainee' });
  await page.press('Save permissions');
  await page.see('This role is called “Trainee” by now.');
  expect(role?.permissions).not.toContain('sale.reverse');
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(role?.permissions).toContain('sale.reverse');
});

test('where somebody else has deleted the role, no other one takes its ticks', async () => {
  const page = await open();
  await page.press('Storekeeper');
  await page.press('Return and exchange sold items');
  const { members, roles } = page.backend.data;
  const role = roleNamed(page, 'storekeeper');
  members.removeWhere((member) => member.role === role?.id);
  roles.removeWhere(({ id }) => id === role?.id);
  await page.press('Save permissions');
  await page.see('Somebody else has deleted this role.');
  await waitFor(() => expect(screen.queryByText('Storekeeper')).toBeNull());
  expect(screen.queryAllByRole('checkbox')).toHaveLength(0);
  expect(screen.queryByText('Save permissions')).toBeNull();
  await page.press('Employee');
  await page.see('Save permissions');
});

test('another tab, or the way back, takes unsaved ticks away only when asked to', async () => {
  const page = await openPage(OrganizationProfile, { as: 'owner' });
  await page.openTab('roles');
  await page.press('Employee');
  await page.press('Make sales');
  for (const leave of [() => page.openTab('settings'), () => page.press('Back')]) {
    await leave();
    await page.see('What you changed for “Employee” will be forgotten.');
    await page.press('Cancel');
    await waitFor(() => expect(screen.queryByText('Discard changes?')).toBeNull());
    expect(isTicked('Make sales')).toBe(false);
  }
  await page.openTab('settings');
  await page.press('Discard');
  await page.see('Activity Policy');
});

test('a role is created, renamed and deleted once, whatever becomes of the answers', async () => {
  const page = await open();
  await page.press('New role');
  await page.press('Create');
  await page.see('Enter a role name.');
  await page.press('OK');
  await page.type('Enter role name', ' night clerk ');
  page.backend.setFaults([{ method: 'POST', path: '/organizations/*/roles/', drop: 'reply', times: 1 }]);
  await page.doubleTap('Create');
  await page.see('0 members');
  expect(page.backend.data.roles.filter(({ name }) => name === 'night clerk')).toHaveLength(1);

  await page.press('Rename');
  await page.type('Enter new role name', 'day clerk');
  await page.press('Save');
  await waitFor(() => expect(roleNamed(page, 'day clerk')).toBeTruthy());
  await page.see('Day clerk');

  await page.press('Delete');
  await page.see('Delete “day clerk”? Members must be reassigned first.');
  await act(async () => page.press('Delete'));
  await waitFor(() => expect(screen.queryByText('Day clerk')).toBeNull());
  expect(roleNamed(page, 'day clerk')).toBeUndefined();
});

test('a new role that got no answer, and another name, are two only once somebody says so', async () => {
  const page = await open();
  const names = () => page.backend.data.roles.filter(({ name }) => name.startsWith('night')).map(({ name }) => name);
  await page.press('New role');
  await page.type('Enter role name', 'night clerk');
  page.backend.setFaults([
    { method: 'POST', path: '/organizations/*/roles/', drop: 'reply', times: 1 },
    { path: '/organizations/*/roles/', times: 1 },
    { path: '/organizations/*/roles/', drop: 'request' },
  ]);
  await page.press('Create');
  await page.see(/^No answer came/);
  page.backend.setFaults([]);
  await page.type('Enter role name', 'night guard');
  await page.press('Create');
  await page.see('An earlier one may have been done');
  await page.see(/Night clerk$/);
  await page.press('Cancel');
  expect(names()).toEqual(['night clerk']);
  await page.press('Create');
  await page.press('Send this too');
  await page.see('Night guard');
  expect(names()).toEqual(['night clerk', 'night guard']);
});

test('a role is deleted, though its rights come in another order at each read', async () => {
  const page = await open();
  await page.press('New role');
  await page.type('Enter role name', 'night clerk');
  await page.press('Create');
  await page.see('0 members');
  const role = roleNamed(page, 'night clerk');
  for (const permissions of [
    ['sale.create', 'sale.view'],
    ['sale.view', 'sale.create'],
  ]) {
    page.backend.data.roles.update(role?.id ?? 0, { permissions });
    await page.press('in the background');
    await waitFor(() => expect(isTicked('Make sales')).toBe(true));
  }
  page.backend.data.roles.update(role?.id ?? 0, { permissions: ['sale.create', 'sale.view'] });
  await page.press('Delete');
  await page.see(/Members must be reassigned first/);
  await act(async () => page.press('Delete'));
  await waitFor(() => expect(roleNamed(page, 'night clerk')).toBeUndefined());
});

test('a new role that is made late takes nothing away from the one that is being changed', async () => {
  const page = await open();
  await page.press('New role');
  await page.type('Enter role name', 'night clerk');
  const answer = page.holdCall({ method: 'POST', path: '/organizations/*/roles/' });
  await page.press('Create');
  await page.press('Cancel');
  await waitFor(() => expect(screen.queryByPlaceholderText('Enter role name')).toBeNull());
  await page.press('Employee');
  await page.press('Make sales');
  answer();
  await page.see('Night clerk');
  await page.press('Return and exchange sold items');
  await page.press('Save permissions');
  await page.see('Permissions updated.');
  expect(roleNamed(page, 'night clerk')?.permissions).toEqual([]);
  const rights = roleNamed(page, 'employee')?.permissions;
  expect(rights).toContain('sale.reverse');
  expect(rights).not.toContain('sale.create');
});

test('a save that is refused while another role is looked at names its own, which is not left unasked', async () => {
  const page = await openPage(OrganizationProfile, { as: 'owner' });
  await page.openTab('roles');
  await page.press('Employee');
  await page.press('Make sales');
  const path = '/organizations/*/roles/*/permissions/';
  const answer = page.holdCall({ method: 'PUT', path, status: 400, body: { detail: 'Try it later.' } });
  await page.press('Save permissions');
  await page.press('Storekeeper');
  await page.see('Rename');
  answer();
  await page.see('Employee: Try it later.');
  await page.press('OK');
  await page.press('Back');
  await page.see('What you changed for “Employee” will be forgotten.');
  await page.press('Cancel');
  await page.press('Employee');
  await waitFor(() => expect(isTicked('Make sales')).toBe(false));
});

test('roles that are looked at again say what a colleague has changed since', async () => {
  const page = await openPage(OrganizationProfile, { as: 'owner' });
  await page.openTab('roles');
  await page.press('Employee');
  expect(isTicked('Make sales')).toBe(true);
  await page.openTab('settings');
  await page.see('Activity Policy');
  page.backend.data.roles.update(roleNamed(page, 'employee')?.id ?? 0, { permissions: [] });
  await page.openTab('roles');
  await page.press('Employee');
  await waitFor(() => expect(isTicked('Make sales')).toBe(false));
});

test('a role that somebody holds stays, and the app says why', async () => {
  const page = await open();
  await page.press('Storekeeper');
  await page.press('Delete');
  await page.see(/Members must be reassigned first/);
  await page.press('Delete');
  await page.see('Give its members another role first.');
  expect(roleNamed(page, 'storekeeper')).toBeTruthy();
});

const BUTTONS = ['New role', 'Rename', 'Delete', 'Save permissions'];

test.each([
  ['an owner', 'a role of their own', 'owner', 'Storekeeper', BUTTONS],
  ['an owner', 'a built-in role', 'owner', 'Employee', ['New role', 'Save permissions']],
  ['who may only look', 'a role', 'manager', 'Storekeeper', []],
] as const)('%s finds at %s what may be done with it', async (_, __, person, role, buttons) => {
  const page = await open(person);
  await page.press(role);
  await page.see('Make sales');
  expect(screen.queryByText('Owner')).toBeNull();
  expect(BUTTONS.filter((name) => screen.queryByText(name))).toEqual(buttons);
  expect(screen.queryAllByRole('checkbox').length > 0).toBe(person === 'owner');
});

test('whoever takes a right away from their own role loses it at once', async () => {
  const page = await open('partner');
  await page.press('Create and change roles');
  await page.press('Save permissions');
  await waitFor(() => expect(screen.queryByText('New role')).toBeNull());
});
