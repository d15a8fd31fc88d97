/*
 * Lists today's shifts of one store in two groups: those without a clock-out time, then those with
 * one. The store id comes from the route's `store` parameter or else from the site context, and it
 * feeds the query whose result is split into the groups. Each group renders as a section with its
 * own count, and each shift as a row in it.
 */
import { useLocalSearchParams } from 'expo-router';
import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { timeOfDay } from '@/core/formats/dates';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { KvrImage } from '@/design/pictures/kvr-image';
import { EmptyState } from '@/design/states/empty-state';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import type { StoreAttendance } from '@/records/attendance';
import { useStoreAttendance } from './queries';
import { shiftStatus } from './shift-status';

/** The members who came to work in a store today. Those who are still there come first. */
export function StoreAttendanceRosterScreen() {
  // 0 stands for no store. It is falsy, so it turns the query's `enabled` off and makes the page
  // show "Select a store first."
  const currentStoreId = useSiteContext().storeId ?? 0;
  // A link's id wins over the current store. `||` also passes over a 0, which `??` would keep.
  const storeId = routeId(useLocalSearchParams().store) || currentStoreId;
  const attendance = useStoreAttendance(storeId);
  return (
    <DataPage
      title="Today's attendance"
      header={{ hideCart: true }}
      query={attendance}
      blocked={!storeId && 'Select a store first.'}
    >
      {(shifts) =>
        shifts.length ? (
          <>
            <Shifts title="In now" shifts={shifts.filter(({ clock_out_at }) => !clock_out_at)} />
            <Shifts title="Left" shifts={shifts.filter(({ clock_out_at }) => clock_out_at)} />
          </>
        ) : (
          <EmptyState icon="clock-outline" title="No punches today." description="Members who clock in show here." />
        )
      }
    </DataPage>
  );
}

/**
 * The two filters are opposites, so a shift lands in exactly one group. An empty group renders
 * nothing, which avoids a heading such as "Left (0)".
 */
function Shifts({ title, shifts }: { title: string; shifts: StoreAttendance[] }) {
  if (!shifts.length) return null;
  return (
    <ListSection title={`${title} (${shifts.length})`}>
      {shifts.map((shift, index) => (
        <Shift key={shift.id} shift={shift} last={index === shifts.length - 1} />
      ))}
    </ListSection>
  );
}

function Shift({ shift, last }: { shift: StoreAttendance; last: boolean }) {
  const { colors } = useTheme();
  const { member_name, role, status, clock_in_at, clock_out_at, remote_leave_reason } = shift;
  // The same fallback also labels the avatar, so the picture and the title agree for a member
  // without a name.
  const name = member_name || 'Member';
  // While the shift is open, the second entry is falsy and gets filtered out, which leaves only
  // the "In" time.
  const times = [`In ${timeOfDay(clock_in_at)}`, clock_out_at && `Out ${timeOfDay(clock_out_at)}`];
  return (
    <ListRow
      last={last}
      title={name}
      iconComponent={<KvrImage purpose="avatar" size="md" preview={false} fallbackLabel={name} />}
      descriptionComponent={
        <View>
          <Text variant="bodyMedium">{times.filter(Boolean).join(' · ')}</Text>
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            {`${role || '—'} · ${shiftStatus(status)}`}
          </Text>
          {remote_leave_reason ? (
            <Text variant="bodyMedium" style={{ color: colors.error }}>
              {remote_leave_reason}
            </Text>
          ) : null}
        </View>
      }
    />
  );
}
