import { screen, waitFor } from '@testing-library/react-native';
import { holdReadingMoment } from '@/testing/hold-reading-moment';
import { createBackend, openPage } from '@/testing/open-page';
import { membershipOf } from '../../../dev-backend/core/access';
import { signedIn } from '../../../dev-backend/testing';
import { MyTasksCard } from './my-tasks-card';
import { MyTasksScreen } from './my-tasks-screen';
import { OrganizationTeamWorkPage } from './team-work-page';

const ORG = 11;
const TEAM = `/organizations/${ORG}/tasks/`;
const MINE = '/employees/tasks/';

const cashierIn = ({ data }: ReturnType<typeof createBackend>) => {
  const user = data.users.find(({ email }) => email === 'cashier@acme.example')?.id ?? 0;
  return membershipOf(data, user, ORG)?.id ?? 0;
};

const withTasks = (count: number) => {
  const backend = createBackend();
  const { data } = backend;
  const membership = cashierIn(backend);
  data.tasks.clear();
  for (let number = 1; number <= count; number += 1) {
    data.tasks.insert({
      organization: ORG,
      membership,
      store: null,
      title: `Task ${number}`,
      description: '',
      status: 'assigned',
      created_at: new Date(Date.now() - number * 1000).toISOString(),
    });
  }
  return backend;
};

test('the card counts what is open and asks once', async () => {
  const backend = withTasks(7);
  const [first, second] = backend.data.tasks.all();
  backend.data.tasks.update(first?.id ?? 0, { status: 'completed' });
  backend.data.tasks.update(second?.id ?? 0, { status: 'approved' });
  const page = await openPage(MyTasksCard, { as: 'cashier', backend });
  await page.see('2 more open');
  expect(screen.getAllByText(/^Task/).map(({ props }) => props.children)).toEqual(['Task 3', 'Task 4', 'Task 5']);
  await page.press('View all');
  await waitFor(() => expect(page.path()).toBe('/org/my-tasks'));
  expect(page.asked().filter((call) => call.endsWith(MINE))).toHaveLength(1);
});

test('tasks that could not be had are not told as none, and can be asked for again', async () => {
  const backend = withTasks(1);
  backend.setFaults([{ path: MINE, drop: 'request' }]);
  const page = await openPage(MyTasksCard, { as: 'cashier', backend });
  await page.see('Your tasks could not be loaded.');
  expect(screen.queryByText('No open tasks right now.')).toBeNull();
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Task 1');
});

test('a task is taken on once, and a second tap does not finish it as well', async () => {
  const backend = withTasks(2);
  const page = await openPage(MyTasksScreen, { as: 'cashier', backend });
  await page.see('Task 2');
  const endMoment = holdReadingMoment();
  await page.doubleTap('Start Task 2');
  await page.see('In progress');
  expect(screen.getByLabelText('Complete Task 2')).toBeDisabled();
  endMoment();
  await waitFor(() => expect(screen.queryByLabelText('Start Task 2')).toBeNull());
  expect(backend.data.tasks.all().map(({ status }) => status)).toEqual(['assigned', 'in_progress']);
  expect(page.asked().filter((call) => call.startsWith('POST /employees'))).toHaveLength(1);
});

test('a task that a leader has cancelled meanwhile says so', async () => {
  const backend = withTasks(1);
  const page = await openPage(MyTasksScreen, { as: 'cashier', backend });
  await page.see('Task 1');
  const { id = 0 } = backend.data.tasks.all()[0] ?? {};
  await signedIn(backend, 'owner').call('POST', `${TEAM}${id}/cancel/`);
  await page.press('Complete Task 1');
  await page.see(/This task is cancelled/);
  await page.see('Cancelled');
});

test('a task whose answer got lost is shown and assigned once, and once more when it is meant', async () => {
  const backend = withTasks(0);
  const page = await openPage(OrganizationTeamWorkPage, { as: 'owner', backend });
  const titles = () => backend.data.tasks.all().map(({ title }) => title);
  await page.press('Assign');
  await page.see('Select a member and enter a title.');
  await page.press('OK');
  await page.press('Select member');
  await page.press('Samuel Adeyemi');

  await page.type('Title', 'Wash the window ');
  backend.setFaults([{ method: 'POST', path: TEAM, drop: 'reply', times: 1 }]);
  const endMoment = holdReadingMoment();
  await page.doubleTap('Assign');
  await page.see('Is it there already?');
  await page.see(/ Wash the window, Samuel Adeyemi$/);
  await page.press('Yes');
  expect(titles()).toEqual(['Wash the window']);

  // The form is empty: a second tap that comes late asks for nothing.
  await waitFor(() => expect(screen.getByLabelText('Title')).toHaveDisplayValue(''));
  await page.press('Assign');
  expect(screen.queryByText('Select a member and enter a title.')).toBeNull();
  endMoment();
  await waitFor(() => expect(screen.getByRole('button', { name: 'Assign' })).toBeEnabled());
  await page.type('Title', 'Wash the window');
  await page.press('Assign');
  await waitFor(() => expect(titles()).toEqual(['Wash the window', 'Wash the window']));
  await waitFor(() => expect(screen.getAllByLabelText('Cancel Wash the window')).toHaveLength(2));
});

test('a task like it that a colleague has given somebody else, and taken back, is not taken for one that got lost', async () => {
  const backend = withTasks(0);
  const page = await openPage(OrganizationTeamWorkPage, { as: 'owner', backend });
  await page.press('Select member');
  await page.press('Samuel Adeyemi');
  await page.type('Title', 'Wash the window');
  backend.setFaults([{ method: 'POST', path: TEAM, drop: 'request', times: 1 }]);
  await page.press('Assign');
  await page.see(/^No answer came/);
  const { data } = backend;
  const manager = data.users.find(({ email }) => email === 'manager@acme.example')?.id ?? 0;
  const membership_id = membershipOf(data, manager, ORG)?.id;
  await signedIn(backend, 'partner').call('POST', TEAM, { membership_id, title: 'Wash the window', description: '' });
  for (const task of data.tasks.all()) task.status = 'cancelled';
  await waitFor(() => expect(screen.getByRole('button', { name: 'Assign' })).toBeEnabled());
  await page.press('Assign');
  await page.see(/ Wash the window, Ngozi Eze, Cancelled$/);
  expect(screen.queryByText('Task assigned.')).toBeNull();
  await page.press('No');
  await page.see('Task assigned.');
  expect(data.tasks.all().map(({ membership }) => membership)).toEqual([membership_id, cashierIn(backend)]);
});

test('whoever has just left is no choice any more once the task is refused', async () => {
  const backend = withTasks(0);
  const page = await openPage(OrganizationTeamWorkPage, { as: 'owner', backend });
  await page.press('Select member');
  await page.press('Samuel Adeyemi');
  await page.type('Title', 'Wash the window');
  await signedIn(backend, 'partner').call('DELETE', `/organizations/${ORG}/members/${cashierIn(backend)}/`);
  await page.press('Assign');
  await page.see('This member does not work here.');
  await page.press('Select member');
  await page.see('Ngozi Eze');
  expect(screen.queryByText('Samuel Adeyemi')).toBeNull();
  await page.press('Close');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Assign' })).toBeEnabled());
  await page.press('Assign');
  await page.see('Select a member and enter a title.');
});

test('a manager is told that the team’s tasks are for leaders, and nothing is asked for', async () => {
  const page = await openPage(OrganizationTeamWorkPage, { as: 'manager' });
  await page.see('Org leaders only');
  expect(page.asked().filter((call) => call.includes(TEAM))).toEqual([]);
});
