/*
 * Fills the main organization with demo tasks in every status, aged relative to the time of
 * seeding. Rows are inserted directly, without the routes, so these statuses need no earlier steps
 * and the tasks trigger no notifications. People, their memberships and their store assignments
 * must be there first, because each task is tied to them here.
 */
import { membershipOf } from '../core/access';
import { hourMs } from '../core/days';
import type { Seeding } from '../core/feature';
import type { People } from '../users/seed';
import { onlyStoreOf } from './records';
import type { TaskStatus } from './rows';

/**
 * The first item is a key of the seeded people, so a misspelt name fails type checking.
 */
type Given = [to: keyof People, hoursAgo: number, status: TaskStatus, title: string, description: string];

/**
 * Ages fall from 700 hours to 4, so the order of insertion is also the order of creation.
 */
const given: Given[] = [
  ['cashier', 700, 'approved', 'Sort the returned shoes', 'By size, with the lids on the right boxes.'],
  ['manager', 520, 'approved', 'Agree on the delivery days', 'Swift Riders can come on two days a week.'],
  ['cashier', 410, 'cancelled', 'Move the mirrors to the back', ''],
  ['storekeeper', 96, 'completed', 'Label the new fabrics', 'Price, width and where it comes from.'],
  ['cashier', 52, 'completed', 'Check the price tags at the window', ''],
  ['manager', 30, 'in_progress', 'Plan the shifts for January', 'Two at the till on Saturdays.'],
  ['storekeeper', 27, 'assigned', 'Count the lace', 'The list says 14 rolls, the shelf looks like fewer.'],
  ['cashier', 22, 'in_progress', 'Tidy the shoe shelf', 'Pairs together, the small sizes at the bottom.'],
  ['cashier', 4, 'assigned', 'Call Mama Títí about her order', 'Her pots are here. She can have them from noon on.'],
];

export function seedTasks({ data, people, places: { main }, now }: Seeding): void {
  for (const [to, hoursAgo, status, title, description] of given) {
    // A person without a membership in the main organization would get a task with membership 0,
    // which shows up in no member’s list.
    const membership = membershipOf(data, people[to].id, main.id)?.id ?? 0;
    data.tasks.insert({
      organization: main.id,
      membership,
      store: onlyStoreOf(data, membership),
      status,
      title,
      description,
      created_at: new Date(now - hoursAgo * hourMs).toISOString(),
    });
  }
}
