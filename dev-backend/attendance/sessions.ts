import type { AttendanceSession, StoreAttendance } from '@/records/attendance';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { person } from '../users/person';
import type { AttendanceSessionRow } from './rows';

/** The days that a shift counts to are those of the business's calendar. */
function dayOf(data: Data, { store }: AttendanceSessionRow, moment: string): string {
  return dayIn(data.stores.get(store)?.timezone ?? 'UTC', moment);
}

const isOfToday = (data: Data, now: string) => (row: AttendanceSessionRow) =>
  dayOf(data, row, row.clock_in_at) === dayOf(data, row, now);

export const openSession = (data: Data, membership: number) =>
  data.attendanceSessions.where('membership', membership).find((row) => row.clock_out_at === null);

/** How often a member has clocked in since the month began. */
export function sessionsThisMonth(data: Data, membership: number, now: string): number {
  const monthOf = (row: AttendanceSessionRow, moment: string) => dayOf(data, row, moment).slice(0, 7);
  const own = data.attendanceSessions.where('membership', membership);
  return own.filter((row) => monthOf(row, row.clock_in_at) === monthOf(row, now)).length;
}

export function sessionRecord(data: Data, row: AttendanceSessionRow): AttendanceSession {
  const { id, clock_in_at, clock_out_at, status, clock_in_distance_m } = row;
  const store_name = data.stores.get(row.store)?.name;
  return { id, store_name, clock_in_at, clock_out_at, status, clock_in_distance_m };
}

export const sessionsToday = (data: Data, membership: number, now: string) =>
  data.attendanceSessions.where('membership', membership).filter(isOfToday(data, now));

/** Everybody who has clocked in at a store today, in the order in which they came. */
export function storeToday(data: Data, store: number, now: string): StoreAttendance[] {
  const rows = data.attendanceSessions.where('store', store).filter(isOfToday(data, now));
  return rows.map(({ id, membership, status, clock_in_at, clock_out_at, remote_leave_reason }) => {
    const member = data.members.get(membership);
    return {
      id,
      member_name: person(data, member?.user ?? null)?.full_name,
      role: data.roles.get(member?.role)?.name,
      status,
      clock_in_at,
      clock_out_at,
      remote_leave_reason,
    };
  });
}
