import { Text } from 'react-native-paper';
import { capitalizeStr, counted } from '@/core/formats/text';
import { StatusBadge, type StatusBadgeProps } from '@/design/chip';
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

export const SupportStatusChip = ({ status }: { status: string }) => (
  <StatusBadge {...(STATUSES.get(status) ?? { label: status, tone: 'neutral' })} />
);

/** What a request is about, in one line. */
export function RequestFacts({ category, priority, comments = [], has_unread_replies }: SupportRequest) {
  const { colors } = useTheme();
  const replies = comments.length ? `•  ${counted(comments.length, 'reply', 'replies')}` : '';
  const facts = [capitalizeStr(category), `•  ${capitalizeStr(priority)} priority`, replies].filter(Boolean);
  return (
    <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
      {facts.join('  ')}
      {has_unread_replies ? <Text style={{ color: colors.error }}>{'  •  New support reply'}</Text> : null}
    </Text>
  );
}
