import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { formatDateTime } from '@/core/formats/value-formats';
import { useWhyNoData } from '@/core/why-no-data';
import { MetricGrid } from '@/design/cards/metric-grid';
import { AppSurface } from '@/design/cards/surface';
import { Spinner } from '@/design/states/spinner';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import type { EmploymentEvent } from '@/records/employment';
import type { MemberMutationTarget } from '../member-identifiers';
import { useEmploymentEvents, useMemberPerformance } from './queries';

const SHOWN_EVENTS = 8;

interface MemberEmploymentPanelProps extends MemberMutationTarget {
  /** Also shows the member's status and the latest events of their employment. */
  canManage?: boolean;
}

/** A member's performance. Missing after a failed load, which has raised an alert already. */
export function MemberEmploymentPanel({ canManage = false, ...target }: MemberEmploymentPanelProps) {
  const performance = useMemberPerformance(target);
  const events = useEmploymentEvents(target, canManage).data ?? [];
  const whyNone = useWhyNoData(performance);

  if (!performance.data) {
    return whyNone === 'loading' ? (
      <AppSurface>
        <Spinner accessibilityLabel="Loading" />
      </AppSurface>
    ) : null;
  }
  const { status, sales_month, attendance_sessions_month, tasks_completed, tasks_open } = performance.data;
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Performance" icon="chart-line" />
      <MetricGrid
        inPairs
        metrics={[
          { label: 'Sales month', value: sales_month ?? 0 },
          { label: 'Attendance', value: attendance_sessions_month ?? 0 },
          { label: 'Tasks done', value: tasks_completed ?? 0 },
          { label: 'Tasks open', value: tasks_open ?? 0 },
        ]}
      />
      {canManage ? <Text variant="bodyMedium">{`Status: ${status ? capitalizeStr(status) : 'unknown'}`}</Text> : null}
      {events.length > 0 ? (
        <>
          <AppSectionHeader compact title="Recent employment events" />
          {events.slice(0, SHOWN_EVENTS).map((event) => (
            <EventEntry key={event.id} {...event} />
          ))}
        </>
      ) : null}
    </AppSurface>
  );
}

const facts = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' | ');

function EventEntry({ event_type, from_role, to_role, created_at, actor_name }: EmploymentEvent) {
  const { colors } = useTheme();
  const roles = (from_role || to_role) && `${from_role || '-'} -> ${to_role || '-'}`;
  return (
    <View>
      <Text variant="bodyMedium">{facts(capitalizeStr(event_type), roles)}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {facts(formatDateTime(created_at, 'lll'), actor_name)}
      </Text>
    </View>
  );
}
