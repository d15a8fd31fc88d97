/** @jest-environment node */
import type { MemberTask } from '@/records/member-task';
import { createBackend } from '../backend';
import { membershipOf } from '../core/access';
import { signedIn } from '../testing';
import { taskCounts } from './records';
import type { TaskStatus } from './rows';

const backend = createBackend();
beforeEach(() => backend.reset());

const team = '/organizations/11/tasks/';
/**
 * Signing in is how the user is found, so each use also opens a session.
 */
const userCalled = (name: string) => signedIn(backend, name).user.id;
/**
 * Reads the stored rows directly and keeps those whose type mentions a task, because the demo
 * people may have other notifications too.
 */
const inboxOf = (user: number) =>
  backend.data.notifications.filter((row) => row.user === user && /task/.test(row.type));

test('a task goes from a leader to a member and back, and each of them is notified', async () => {
  const [partner, cashier] = [signedIn(backend, 'partner'), signedIn(backend, 'cashier')];
  const membership = membershipOf(backend.data, cashier.user.id, 11)?.id ?? 0;
  // The demo data already gives the cashier some tasks, so the checks compare with these counts
  // instead of fixed numbers.
  const before = taskCounts(backend.data, membership);
  const draft = { membership_id: membership, title: 'Wash the window', description: '' };
  const { body: task } = await partner.call('POST', team, draft);
  expect(taskCounts(backend.data, membership)).toEqual({ ...before, open: before.open + 1 });
  // The payload is compared as it is stored: ids are text there, and a storeId is present although
  // the task feature names just the taskId.
  expect(inboxOf(cashier.user.id)).toMatchObject([
    {
      body: 'Wash the window',
      payload: { route: '/org/my-tasks', params: { taskId: String(task.id), storeId: '101' } },
    },
  ]);

  // The member routes have no organization in their path, and the cashier was signed in without
  // one, so this header says which membership is meant.
  const headers = { 'X-Organization-Id': '11' };
  const step = (what: string) => cashier.call('POST', `/employees/tasks/${task.id}/${what}/`, undefined, headers);
  // The list comes newest first, so the task created a moment ago is at index 0, ahead of the demo
  // ones.
  const mine = async (): Promise<MemberTask> =>
    (await cashier.call('GET', '/employees/tasks/', undefined, headers)).body[0];
  await step('start');
  expect(await mine()).toMatchObject({ title: 'Wash the window', status: 'in_progress', store_name: 'Main' });
  // The second call is one whose first answer was lost.
  expect([(await step('complete')).status, (await step('complete')).status]).toEqual([204, 204]);
  expect(inboxOf(userCalled('owner'))).toHaveLength(1);
  expect((await partner.call('POST', `${team}${task.id}/approve/`)).status).toBe(204);
  expect((await mine()).status).toBe('approved');
  // Approved tasks count as completed. The task has therefore left the open count, which is back
  // at its first value, and adds one to the other.
  expect(taskCounts(backend.data, membership)).toEqual({ ...before, completed: before.completed + 1 });
});

test.each<[TaskStatus, string, number]>([
  ['in_progress', 'approve', 400],
  ['completed', 'cancel', 400],
  ['approved', 'cancel', 400],
  ['cancelled', 'approve', 400],
  ['assigned', 'cancel', 204],
  ['cancelled', 'cancel', 204],
])('a task that is %s: %s gives %d', async (status, decision, expected) => {
  // Takes the first demo task with this status. Each status in the table must occur in the seed,
  // or the path would contain "undefined" instead of an id.
  const task = backend.data.tasks.find((row) => row.status === status);
  const reply = await signedIn(backend, 'owner').call('POST', `${team}${task?.id}/${decision}/`);
  expect(reply.status).toBe(expected);
});

test('nobody touches the tasks of others, and only leaders those of the team', async () => {
  // The manager is a live member of the organization but no leader. That is why a colleague’s task
  // is not found for them, while the team list is refused outright.
  const manager = signedIn(backend, 'manager', 11);
  const membership = membershipOf(backend.data, userCalled('cashier'), 11)?.id ?? 0;
  const task = backend.data.tasks.where('membership', membership)[0];
  expect((await manager.call('POST', `/employees/tasks/${task?.id}/start/`)).status).toBe(404);
  expect((await manager.call('GET', team)).status).toBe(403);
  // This member does have a membership, so the refusal below comes from its status and not from an
  // unknown id.
  const suspended = membershipOf(backend.data, userCalled('suspended'), 11)?.id;
  const draft = { membership_id: suspended, title: 'Wash the window', description: '' };
  expect((await signedIn(backend, 'owner').call('POST', team, draft)).body).toEqual({
    membership_id: ['This member does not work here.'],
  });
});
