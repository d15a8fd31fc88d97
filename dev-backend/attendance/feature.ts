import { z } from 'zod';
import { type AttendanceToday, LEFT_REMOTE, type StoreAttendance } from '@/records/attendance';
import { json } from '../core/body';
import type { Feature } from '../core/feature';
import { invalid, refusal } from '../core/refusal';
import { created, get, type MemberCall, post } from '../core/route';
import { checkPosition, isLate } from './judge';
import { seedAttendance } from './seed';
import { openSession, sessionRecord, sessionsToday, storeToday } from './sessions';

const fix = {
  lat: z.number().min(-90).max(90),
  lng: z.number().min(-180).max(180),
  accuracy_m: z.number().nullable(),
  mock_location_flag: z.boolean(),
};

/** The shift that a member is in, with its store. */
function requireOpen({ data, standing }: MemberCall) {
  const session = openSession(data, standing.membership.id);
  const store = data.stores.get(session?.store);
  if (!session || !store) throw refusal(400, 'You are not clocked in.');
  return { session, store };
}

export const attendance: Feature = {
  collections: { attendanceSessions: 'any' },
  seed: seedAttendance,
  findMistakes: (data) =>
    data.members
      .all()
      .filter(({ id }) => data.attendanceSessions.where('membership', id).filter((row) => !row.clock_out_at).length > 1)
      .map(({ id }) => `Member ${id} is clocked in more than once.`),
  routes: [
    get('/stores/:storeId/attendance/today/', { access: 'store.manage' }, ({ data, store, now }): StoreAttendance[] =>
      storeToday(data, store.id, now),
    ),

    get('/employees/attendance/today/', { access: 'member' }, ({ data, standing, now }): AttendanceToday => {
      const open = openSession(data, standing.membership.id);
      return {
        open_session: open ? sessionRecord(data, open) : null,
        today: sessionsToday(data, standing.membership.id, now).map((row) => sessionRecord(data, row)),
      };
    }),

    post(
      '/employees/attendance/clock-in/',
      { access: 'member', body: json({ ...fix, store_id: z.number() }) },
      ({ data, standing, body, now }) => {
        const store = data.stores.get(body.store_id);
        if (!store || !standing.stores.includes(store.id))
          throw invalid({ store_id: 'You do not work in this store.' });
        if (!store.attendance_enabled) throw refusal(400, `Nobody clocks in at ${store.name}.`);
        const open = openSession(data, standing.membership.id);
        if (open) throw refusal(400, `You are clocked in at ${data.stores.get(open.store)?.name} already.`);
        const { distance, objection } = checkPosition(store, body);
        if (objection) throw refusal(400, `Clock in at the store: your phone is ${objection}.`);
        const session = data.attendanceSessions.insert({
          store: store.id,
          membership: standing.membership.id,
          status: isLate(store, now) ? 'late' : 'present',
          clock_in_at: now,
          clock_out_at: null,
          clock_in_distance_m: distance,
          remote_leave_reason: '',
        });
        return created(session);
      },
    ),

    post('/employees/attendance/clock-out/', { access: 'member', body: json(fix) }, (call) => {
      const { session, store } = requireOpen(call);
      const { objection } = checkPosition(store, call.body);
      const remote = objection && { status: LEFT_REMOTE, remote_leave_reason: `Clocked out ${objection}.` };
      const { data, now } = call;
      return data.attendanceSessions.update(session.id, { clock_out_at: now, ...remote });
    }),

    post('/employees/attendance/heartbeat/', { access: 'member', body: json(fix) }, (call) => {
      const { session, store } = requireOpen(call);
      const { objection } = checkPosition(store, call.body);
      if (objection) session.remote_leave_reason = `Was ${objection}.`;
      return { inside_geofence: !objection };
    }),
  ],
};
