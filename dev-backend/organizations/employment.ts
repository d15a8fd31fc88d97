import type { EmploymentEvent } from '@/records/employment';
import type { Data } from '../core/data';
import { newestFirst } from '../core/lists';
import { person } from '../users/person';
import type { EmploymentEventRow, MembershipRow } from './rows';

type Occasion = {
  data: Data;
  now: string;
  /** None: it came by itself, as a last day does. */
  user?: { id: number } | null;
};

/** Keeps what has just happened to somebody's place in the business, for their leaders to read. */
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

/** The latest first. */
export function employmentEvents(data: Data, membership: MembershipRow): EmploymentEvent[] {
  return newestFirst(data.employmentEvents.where('membership', membership.id)).map(
    ({ actor, membership: _, ...event }) => ({ ...event, actor_name: person(data, actor)?.full_name ?? undefined }),
  );
}
