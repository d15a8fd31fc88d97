import { dayIn } from '../core/days';
import type { Seeding } from '../core/feature';
import type { UserRow } from '../users/rows';

/** What waits for the leaders' answer, and an old request. */
export function seedLeaving({ data, people, places: { main }, daysAgo }: Seeding): void {
  const dayOf = (moment: string) => dayIn(main.timezone, moment);
  const membershipOf = ({ id }: UserRow) =>
    data.members.find((row) => row.user === id && row.organization === main.id)?.id ?? 0;

  const resign = (who: UserRow, days: number, lastIn: number, reason: string, status: 'pending' | 'approved') => {
    const day = dayOf(daysAgo(days - lastIn));
    data.resignations.insert({
      organization: main.id,
      membership: membershipOf(who),
      status,
      reason,
      last_working_day: day,
      effective_last_day: day,
      review_note: '',
      created_at: daysAgo(days),
    });
  };
  resign(people.former, 75, 15, 'Reason: Personal reasons\n\nDetails: We are moving to Abuja.', 'approved');
  resign(
    people.storekeeper,
    2,
    30,
    'Reason: Moving to another work\n\nDetails: I start at a hotel next month.\n\nHandover: The fabrics are counted up to shelf 6.',
    'pending',
  );
  data.partnerExits.insert({
    organization: main.id,
    membership: membershipOf(people.investor),
    action: 'leave',
    requested_by: people.investor.id,
    reason: 'I need the money for a house.',
    status: 'pending',
    created_at: daysAgo(5),
  });
}
