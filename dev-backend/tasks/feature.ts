/*
 * Moves tasks through their life: a leader assigns one to a member, the member starts and
 * completes it, and a leader approves or cancels it. The task routes receive the row already found
 * from the path, check who may act, change the status and then notify the other side. A refusal is
 * thrown, so it ends the call before any notification goes out. Lists are sorted newest first and
 * turned into API records by taskRecord.
 */
import { z } from 'zod';
import type { MemberTask } from '@/records/member-task';
import { isLive } from '../core/access';
import { filled, json } from '../core/body';
import type { Feature } from '../core/feature';
import { newestFirst } from '../core/lists';
import { invalid, notFound, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { notifyLeaders, notifyMember } from '../notifications/notify';
import { onlyStoreOf, taskRecord } from './records';
import type { TaskRow, TaskStatus } from './rows';
import { seedTasks } from './seed';

type TaskCall = MemberCall & { task: TaskRow };

/**
 * Makes a status readable in a message: "in_progress" becomes "in progress". It replaces the first
 * underscore, and no status has more than one.
 */
const plain = (status: TaskStatus) => status.replace('_', ' ');

/**
 * The caller names the statuses that a step may start from. Approving a task that is in progress,
 * for example, gives a 400 with "This task is in progress, so it can’t become approved." and
 * leaves the row as it was.
 */
function changeStatus({ data, task }: TaskCall, from: TaskStatus[], to: TaskStatus): void {
  if (!from.includes(task.status)) {
    throw refusal(400, `This task is ${plain(task.status)}, so it can’t become ${plain(to)}.`);
  }
  data.tasks.update(task.id, { status: to });
}

/**
 * Member routes find a task by its id alone, so ownership is checked here. A colleague’s task is
 * answered as not found, which doesn’t reveal that it exists.
 */
function requireOwn({ task, standing }: TaskCall): void {
  if (task.membership !== standing.membership.id) throw notFound('Task');
}

/**
 * A task holds a membership, while a notification needs a user, so the member row is looked up
 * first. The id 0 is passed if that row is gone.
 */
function tellAssignee(call: Pick<MemberCall, 'data' | 'now'>, task: TaskRow, type: string, title: string): void {
  notifyMember(call, task.organization, call.data.members.get(task.membership)?.user ?? 0, {
    type,
    title,
    body: task.title,
    payload: { route: '/org/my-tasks', params: { taskId: task.id } },
  });
}

export const tasks: Feature = {
  collections: { tasks: 'any' },
  ids: { task: { of: 'tasks', organization: ({ organization }) => organization } },
  seed: seedTasks,
  routes: [
    get('/employees/tasks/', { access: 'member' }, ({ data, standing }): MemberTask[] =>
      newestFirst(data.tasks.where('membership', standing.membership.id)).map((row) => taskRecord(data, row)),
    ),

    post('/employees/tasks/:taskId/start/', { access: 'member' }, (call) => {
      requireOwn(call);
      // A task that has already moved past "assigned" can’t be started.
      changeStatus(call, ['assigned'], 'in_progress');
    }),

    post('/employees/tasks/:taskId/complete/', { access: 'member' }, (call) => {
      requireOwn(call);
      // Starting is optional: a task may go straight from assigned to completed.
      changeStatus(call, ['assigned', 'in_progress'], 'completed');
      notifyLeaders(call, {
        type: 'task.completed',
        title: `${call.user.display_name} has finished a task`,
        body: call.task.title,
        payload: { route: '/org/manager/organization/team-work' },
      });
    }),

    get('/organizations/:organizationId/tasks/', { access: 'leader' }, ({ data, organization }): MemberTask[] =>
      newestFirst(data.tasks.where('organization', organization.id)).map((row) => taskRecord(data, row)),
    ),

    post(
      '/organizations/:organizationId/tasks/',
      { access: 'leader', body: json({ membership_id: z.number(), title: filled, description: z.string().trim() }) },
      (call) => {
        const { data, organization, now } = call;
        // The membership id is taken out of the body so that the rest can be spread into the row,
        // which keeps it under another name.
        const { membership_id, ...texts } = call.body;
        const membership = data.members.get(membership_id);
        // An unknown id, a member of another organization and a member who is not live get the
        // same field error. The optional chaining makes a missing row fail the first comparison.
        if (membership?.organization !== organization.id || !isLive(membership)) {
          throw invalid({ membership_id: 'This member does not work here.' });
        }
        // The store is worked out once, at creation, and the steps of this feature change nothing
        // but the status afterwards. It is null if the member doesn’t work in exactly one store.
        const task = data.tasks.insert({
          ...texts,
          organization: organization.id,
          membership: membership.id,
          store: onlyStoreOf(data, membership.id),
          status: 'assigned',
          created_at: now,
        });
        tellAssignee(call, task, 'task.assigned', 'You have a new task');
      },
    ),

    post('/organizations/:organizationId/tasks/:taskId/approve/', { access: 'leader' }, (call) => {
      changeStatus(call, ['completed'], 'approved');
      tellAssignee(call, call.task, 'task.approved', 'Your task is approved');
    }),

    post('/organizations/:organizationId/tasks/:taskId/cancel/', { access: 'leader' }, (call) => {
      // Finished work can’t be cancelled, so a completed task has to be approved instead.
      changeStatus(call, ['assigned', 'in_progress'], 'cancelled');
      tellAssignee(call, call.task, 'task.cancelled', 'Your task is cancelled');
    }),
  ],
};
