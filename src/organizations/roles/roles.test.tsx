import { act, screen, waitFor } from '@testing-library/react-native';
import { type createBackend, openPage } from '@/testing/open-page';
import { RolesSection } from './roles-section';

const ORG = 11;

const Roles = () => <RolesSection orgId={ORG} />;
const open = (as: 'owner' | 'partner' | 'manager' = 'owner') => openPage(Roles, { as });

const roleNamed = ({ data }: ReturnType<typeof createBackend>, wanted: string) =>
  data.roles.find(({ name, organization }) => organization === ORG && name === wanted);
const isTicked = (right: string) => screen.getByLabelText(right).props.accessibilityState?.checked;

test('ticks are saved by one call, and choosing another role discards them', async () => {
  const page = await open();
  await page.press('Employee');
  await page.see('2 members');
  await page.press('Make sales');
  await page.press('Storekeeper');
  await page.press('Employee');
  expect(isTicked('Make sales')).toBe(true);

  await page.press('Make sales');
  const asked = page.asked().length;
  await page.doubleTap('Save permissions');
  await page.see('Permissions updated.');
  expect(page.asked()[asked]).toMatch(/^PUT .*permissions/);
  expect(page.asked().filter((call) => call.startsWith('PUT'))).toHaveLength(1);
  expect(roleNamed(page.backend, 'employee')?.permissions).not.toContain('sale.create');
  expect(isTicked('Make sales')).toBe(false);
});

test('unsaved ticks stay after a refusal and during a reload', async () => {
  const page = await open();
  await page.press('Employee');
  await page.press('Make sales');
  const path = '/organizations/*/roles/*/permissions/';
  page.backend.setFaults([{ method: 'PUT', path, times: 1, status: 400, body: { detail: 'Try it later.' } }]);
  await page.press('Save permissions');
  await page.see('Try it later.');
  await page.renew();
  expect(isTicked('Make sales')).toBe(false);
});

test('a role is created, renamed and deleted', async () => {
  const page = await open();
  await page.press('New role');
  await page.press('Create');
  await page.see('Enter a role name.');
  await page.press('OK');
  await page.type('Enter role name', ' night clerk ');
  await page.doubleTap('Create');
  await page.see('0 members');
  expect(page.backend.data.roles.filter(({ name }) => name === 'night clerk')).toHaveLength(1);

  await page.press('Rename');
  await page.type('Enter new role name', 'day clerk');
  await page.press('Save');
  await page.see('Day clerk');

  await page.press('Delete');
  await page.see('Delete “day clerk”? Members must be reassigned first.');
  await act(async () => page.press('Delete'));
  await waitFor(() => expect(screen.queryByText('Day clerk')).toBeNull());
  expect(roleNamed(page.backend, 'day clerk')).toBeUndefined();
  // The first role that can be changed is selected again.
  await page.see('Make sales');
});

test('a role with members is not deleted, and the backend says why', async () => {
  const page = await open();
  await page.press('Storekeeper');
  await page.press('Delete');
  await page.see(/Members must be reassigned first/);
  await page.press('Delete');
  await page.see('Give its members another role first.');
  expect(roleNamed(page.backend, 'storekeeper')).toBeTruthy();
});

const BUTTONS = ['New role', 'Rename', 'Delete', 'Save permissions'];

test.each([
  ['owner', 'Storekeeper', BUTTONS],
  ['owner', 'Employee', ['New role', 'Save permissions']],
  ['manager', 'Storekeeper', []],
] as const)('the %s sees the right buttons for the role %s', async (person, role, buttons) => {
  const page = await open(person);
  await page.press(role);
  await page.see('Make sales');
  expect(screen.queryByText('Owner')).toBeNull();
  expect(BUTTONS.filter((name) => screen.queryByText(name))).toEqual(buttons);
  expect(screen.queryAllByRole('checkbox').length > 0).toBe(person === 'owner');
});

test('users who remove a permission from their own role lose it at once', async () => {
  const page = await open('partner');
  await page.press('Create and change roles');
  await page.press('Save permissions');
  await waitFor(() => expect(screen.queryByText('New role')).toBeNull());
});
