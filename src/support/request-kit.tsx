import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr, counted } from '@/core/formats/text';
import { StatusBadge, type StatusBadgeProps } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import type { SupportCategory, SupportPriority, SupportRequest, SupportRequestStatus } from '@/records/support';

export const SUPPORT_CATEGORIES: { label: string; value: SupportCategory }[] = [
  { label: 'General', value: 'general' },
  { label: 'Technical', value: 'technical' },
  { label: 'Billing', value: 'billing' },
  { label: 'Account', value: 'account' },
  { label: 'Bug report', value: 'bug' },
  { label: 'Feature request', value: 'feature' },
];

export const SUPPORT_PRIORITIES: { label: string; value: SupportPriority }[] = [
  { label: 'Low', value: 'low' },
  { label: 'Normal', value: 'normal' },
  { label: 'High', value: 'high' },
  { label: 'Urgent', value: 'urgent' },
];

const STATUSES = new Map<string, StatusBadgeProps>([
  ['new', { label: 'New', tone: 'info' }],
  ['in_progress', { label: 'In progress', tone: 'warning' }],
  ['resolved', { label: 'Resolved', tone: 'success' }],
  ['closed', { label: 'Closed', tone: 'neutral' }],
] satisfies [SupportRequestStatus, StatusBadgeProps][]);

const SupportStatusChip = ({ status }: { status: string }) => (
  <StatusBadge {...(STATUSES.get(status) ?? { label: status, tone: 'neutral' })} />
);

interface RequestSummaryProps {
  request: SupportRequest;
  /** On the request's own page. */
  isOpen?: boolean;
}

/** Subject, status and date of a request. In a list it also counts the replies. */
export function RequestSummary({ request, isOpen = false }: RequestSummaryProps) {
  const { subject, category, priority, status, created_at, last_activity_at, comments } = request;
  const { colors } = useTheme();
  const muted = { color: colors.onSurfaceVariant };
  const facts = [capitalizeStr(category), `${capitalizeStr(priority)} priority`];
  if (comments?.length && !isOpen) facts.push(counted(comments.length, 'reply', 'replies'));
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text variant={isOpen ? 'titleMedium' : 'titleSmall'} numberOfLines={isOpen ? undefined : 2}>
          {subject}
        </Text>
        <Text variant="bodySmall" style={muted}>
          {facts.join('  •  ')}
          {request.has_unread_replies && !isOpen ? (
            <Text style={{ color: colors.error }}>{'  •  New support reply'}</Text>
          ) : null}
        </Text>
        <Text variant="bodySmall" style={muted}>
          {aliasDate((!isOpen && last_activity_at) || created_at, true)}
        </Text>
      </View>
      <SupportStatusChip status={status} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  texts: { flex: 1, minWidth: 0, gap: 4 },
});
