import { screen, waitFor } from '@testing-library/react-native';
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

test('the card shows three open tasks, counts the others, and loads once', async () => {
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

test('after a failed load the card offers to try again', async () => {
  const backend = withTasks(1);
  backend.setFaults([{ path: MINE, drop: 'request' }]);
  const page = await openPage(MyTasksCard, { as: 'cashier', backend });
  await page.see('Your tasks could not be loaded.');
  expect(screen.queryByText('No open tasks right now.')).toBeNull();
  backend.setFaults([]);
  await page.press('Try again');
  await page.see('Task 1');
});

test('a double tap on “Start” starts a task and does not complete it', async () => {
  const backend = withTasks(2);
  const page = await openPage(MyTasksScreen, { as: 'cashier', backend });
  await page.see('Task 2');
  await page.doubleTap('Start Task 2');
  await page.see('In progress');
  await waitFor(() => expect(screen.queryByLabelText('Start Task 2')).toBeNull());
  expect(backend.data.tasks.all().map(({ status }) => status)).toEqual(['assigned', 'in_progress']);
  expect(page.asked().filter((call) => call.startsWith('POST /employees'))).toHaveLength(1);
});

test('completing a cancelled task shows the backend’s reason and reloads the list', async () => {
  const backend = withTasks(1);
  const page = await openPage(MyTasksScreen, { as: 'cashier', backend });
  await page.see('Task 1');
  const { id = 0 } = backend.data.tasks.all()[0] ?? {};
  await signedIn(backend, 'owner').call('POST', `${TEAM}${id}/cancel/`);
  await page.press('Complete Task 1');
  await page.see(/This task is cancelled/);
  await page.see('Cancelled');
});

test('a leader assigns tasks to the same member one after the other', async () => {
  const backend = withTasks(0);
  const page = await openPage(OrganizationTeamWorkPage, { as: 'owner', backend });
  const titles = () => backend.data.tasks.all().map(({ title }) => title);
  await page.press('Assign');
  await page.see('Select a member and enter a title.');
  await page.press('OK');
  await page.press('Select member');
  await page.press('Samuel Adeyemi');
  await page.type('Title', 'Wash the window ');
  await page.doubleTap('Assign');
  await page.see('Task assigned.');
  await page.see('Wash the window');
  await page.type('Title', 'Sweep the floor');
  await page.press('Assign');
  await waitFor(() => expect(titles()).toEqual(['Wash the window', 'Sweep the floor']));
  const { membership } = backend.data.tasks.all()[1] ?? {};
  expect(membership).toBe(cashierIn(backend));
});

test('a lost answer keeps the task in the form, and the list shows that it arrived', async () => {
  const backend = withTasks(0);
  const page = await openPage(OrganizationTeamWorkPage, { as: 'owner', backend });
  await page.press('Select member');
  await page.press('Samuel Adeyemi');
  await page.type('Title', 'Wash the window');
  backend.setFaults([{ method: 'POST', path: TEAM, drop: 'reply', times: 1 }]);
  await page.press('Assign');
  await page.see(/^No answer came/);
  expect(screen.getByLabelText('Title')).toHaveDisplayValue('Wash the window');
  await page.see('Wash the window');
});

test('a manager can’t open the team’s tasks, and nothing is loaded', async () => {
  const page = await openPage(OrganizationTeamWorkPage, { as: 'manager' });
  await page.see('Org leaders only');
  expect(page.asked().filter((call) => call.includes(TEAM))).toEqual([]);
});
