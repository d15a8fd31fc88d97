import type { EmploymentEvent } from '@/records/employment';
import type { Data } from '../core/data';
import { newestFirst } from '../core/lists';
import { person } from '../users/person';
import type { EmploymentEventRow, MembershipRow } from './rows';

type Occasion = {
  data: Data;
  now: string;
  /** Absent when nobody caused the event, for example when a last day has passed. */
  user?: { id: number } | null;
};

/** Adds an event to the member's employment history. */
export function noteEmployment(
  { data, now, user }: Occasion,
  membership: MembershipRow,
  event_type: EmploymentEventRow['event_type'],
  roles: Pick<EmploymentEventRow, 'from_role' | 'to_role'> = {},
): void {
  data.employmentEvents.insert({
    ...roles,
    event_type,
    membership: membership.id,
    actor: user?.id ?? null,
    created_at: now,
  });
}

/** Newest first. */
export function employmentEvents(data: Data, membership: MembershipRow): EmploymentEvent[] {
  return newestFirst(data.employmentEvents.where('membership', membership.id)).map(({ actor, ...event }) => ({
    ...event,
    actor_name: person(data, actor)?.full_name ?? undefined,
  }));
}
