/*
 * Shows a member's own attendance for today and lets them clock in, clock out or send a location
 * check. The page query supplies both the open session, which decides the buttons that `Clock`
 * offers, and the list of today's sessions below it. Each button goes through one shared `send`,
 * where `useAttendanceWrite` reads the phone's position first and then hands that fix to the API
 * call. The write names the own-attendance query as stale, so the buttons follow the server's
 * record of the shift and not a local flag.
 */
import { Text } from 'react-native-paper';
import { timeOfDay } from '@/core/formats/dates';
import { useLocalAuth } from '@/core/session/auth-context';
import { type Message, useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import { type AttendanceFix, type AttendanceSession, LEFT_REMOTE } from '@/records/attendance';
import { attendanceApi } from './api';
import { useAttendanceWrite, useOwnAttendance } from './queries';
import { shiftStatus } from './shift-status';

/** Members clock in and out here. */
export function EmployeeAttendanceScreen() {
  const attendance = useOwnAttendance();
  return (
    <DataPage title="Attendance" header={{ hideActions: true }} query={attendance}>
      {({ open_session, today }) => (
        <>
          <Clock open={open_session} />
          <AppSectionHeader title="Today" />
          {today.map((session) => (
            <Session key={session.id} {...session} />
          ))}
          {today.length ? null : <Text variant="bodyMedium">No attendance records yet today.</Text>}
        </>
      )}
    </DataPage>
  );
}

/**
 * The status in the server's answer picks the text. Clocking in and clocking out share it and
 * differ only in the title.
 */
const savedMessage = (title: string, status: string): Message => ({
  title,
  message: status === LEFT_REMOTE ? 'Marked as remote leave for manager review.' : 'Attendance saved.',
});

/**
 * Without an open session the card offers only clocking in, which needs a current store. With one,
 * clocking out and the location check work without a current store, because neither call passes a
 * store id.
 */
function Clock({ open }: { open?: AttendanceSession | null }) {
  const { colors } = useTheme();
  const store = useLocalAuth().user?.current_store;
  const { mutateAsync } = useAttendanceWrite();
  const report = useWriteReport();
  // One `useSingleAction` serves all three actions, so `isBusy` disables whichever buttons are
  // shown while one of them runs.
  const [send, isBusy] = useSingleAction((failure: string, call: (fix: AttendanceFix) => Promise<Message>) =>
    report(() => mutateAsync(call), {
      // The call builds its own success message, because the text depends on the server's answer.
      done: (message) => message,
      failed: { title: 'Attendance', message: failure },
    }),
  );
  const clockIn = (store_id: number) =>
    send('Unable to clock in.', async (fix) =>
      savedMessage('Clocked in', (await attendanceApi.clockIn({ ...fix, store_id })).status),
    );
  const clockOut = () =>
    send('Unable to clock out.', async (fix) =>
      savedMessage('Clocked out', (await attendanceApi.clockOut(fix)).status),
    );
  // Being outside the geofence is not a failed write: the call resolves and its message carries
  // the error variant. The failure text is for calls that throw, for example when there is no
  // position.
  const checkLocation = () =>
    send('Unable to send location check.', async (fix) => {
      const { inside_geofence } = await attendanceApi.checkLocation(fix);
      const title = 'Location check';
      return inside_geofence
        ? { title, message: 'Still inside the store geofence.' }
        : { title, message: 'Outside geofence — manager may review.', variant: 'error' };
    });

  return (
    <AppSurface gap={12}>
      <Text variant="titleMedium">{(open ? open.store_name : store?.name) || 'Current store'}</Text>
      <Text variant="bodyMedium">
        {open ? `On shift since ${timeOfDay(open.clock_in_at)}` : 'You are not clocked in.'}
      </Text>
      {store ? null : (
        <Text variant="bodyMedium" style={{ color: colors.error }}>
          Select a current store before clocking in.
        </Text>
      )}
      {open ? (
        <>
          <AppButton mode="contained" loading={isBusy} disabled={isBusy} onPress={() => void clockOut()}>
            Clock out
          </AppButton>
          <AppButton mode="outlined" loading={isBusy} disabled={isBusy} onPress={() => void checkLocation()}>
            Send location check
          </AppButton>
        </>
      ) : (
        <AppButton
          mode="contained"
          loading={isBusy}
          disabled={isBusy || !store}
          onPress={() => store && void clockIn(store.id)}
        >
          Clock in
        </AppButton>
      )}
    </AppSurface>
  );
}

function Session({ store_name, clock_in_at, clock_out_at, status, clock_in_distance_m }: AttendanceSession) {
  // An open shift has no clock-out time. The filter below drops that entry, so no separator is
  // left hanging.
  const times = [`In: ${timeOfDay(clock_in_at)}`, clock_out_at && `Out: ${timeOfDay(clock_out_at)}`];
  // The type check keeps a distance of 0, which a plain truth test would drop: 0 gives "0m from
  // pin" and 12.6 gives "13m from pin". A missing distance gives `false`, which the filter
  // removes.
  const distance = typeof clock_in_distance_m === 'number' && `${Math.round(clock_in_distance_m)}m from pin`;
  return (
    <AppSurface gap={4}>
      <Text variant="titleSmall">{store_name || 'Store'}</Text>
      <Text variant="bodyMedium">{times.filter(Boolean).join(' · ')}</Text>
      <Text variant="bodyMedium">{[`Status: ${shiftStatus(status)}`, distance].filter(Boolean).join(' · ')}</Text>
    </AppSurface>
  );
}
