import type { MemberTask } from '@/records/member-task';
import type { Data } from '../core/data';
import { person } from '../users/person';
import type { TaskRow } from './rows';

export function taskRecord(data: Data, { id, title, description, status, store, membership }: TaskRow): MemberTask {
  return {
    id,
    title,
    description,
    status,
    store_name: data.stores.get(store)?.name,
    assignee_name: person(data, data.members.get(membership)?.user ?? null)?.display_name,
  };
}

/** How many tasks a member has still to do, and how many they have done. */
export function taskCounts(data: Data, membership: number): { open: number; completed: number } {
  const statuses = data.tasks.where('membership', membership).map(({ status }) => status);
  return {
    open: statuses.filter((status) => status === 'assigned' || status === 'in_progress').length,
    completed: statuses.filter((status) => status === 'completed' || status === 'approved').length,
  };
}

/** The store where a member works. Null for members of several stores. */
export function onlyStoreOf(data: Data, membership: number): number | null {
  const [place, ...others] = data.storeMembers.where('membership', membership);
  return place && !others.length ? place.store : null;
}
