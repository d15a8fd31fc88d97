import { LEFT_REMOTE } from '@/records/attendance';
import { dayMs, hourMs } from '../core/days';
import type { Seeding } from '../core/feature';
import { createRandom } from '../core/random';
import type { UserRow } from '../users/rows';
import { minuteOfDay } from './judge';
import type { AttendanceSessionRow } from './rows';

/** Some weeks of ordinary days in the main store, and a today in which not everything went well. */
export function seedAttendance({ data, people, places: { mainStore: store }, now }: Seeding): void {
  const random = createRandom(29);
  const midnight = now - minuteOfDay(store.timezone, now) * 60_000 - (now % 60_000);
  const time = (ms: number) => new Date(Math.round(ms)).toISOString();

  function add(user: UserRow, values: Pick<AttendanceSessionRow, 'clock_in_at'> & Partial<AttendanceSessionRow>): void {
    const member = data.members.find((row) => row.organization === store.organization && row.user === user.id);
    if (!member) return;
    const usual = { status: 'present', clock_out_at: null, remote_leave_reason: '' };
    const clock_in_distance_m = random.between(2, 60);
    data.attendanceSessions.insert({
      ...usual,
      clock_in_distance_m,
      ...values,
      store: store.id,
      membership: member.id,
    });
  }

  for (let days = 40; days > 0; days -= 1) {
    const start = midnight - days * dayMs;
    if (new Date(start + dayMs / 2).getUTCDay() === 0) continue;
    for (const user of [people.manager, people.cashier]) {
      const clock_in_at = time(start + 8 * hourMs - random.between(1, 20) * 60_000);
      add(user, { clock_in_at, clock_out_at: time(start + 18 * hourMs + random.between(0, 30) * 60_000) });
    }
  }

  /** A time today. Before 10:00 all times are squeezed into the hours since midnight, so that none lies ahead. */
  const today = (hour: number) => time(midnight + (hour / 10) * Math.min(10 * hourMs, now - midnight));
  add(people.manager, { clock_in_at: today(7.8) });
  add(people.partner, { clock_in_at: today(7.9), clock_out_at: today(9.6) });
  add(people.copartner, {
    clock_in_at: today(8.1),
    clock_out_at: today(9.9),
    status: LEFT_REMOTE,
    remote_leave_reason: 'Clocked out 3.4 km away from the store.',
  });
  add(people.cashier, { clock_in_at: today(8.7), status: 'late' });
}
