import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { DecisionButtons } from '@/design/buttons/decision-buttons';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { DateField } from '@/forms/date-field';
import { FormTextInput } from '@/forms/text-input';
import type { LeaveDecision, LeaveRequest, LeaveReview } from '@/records/leave-request';

interface LeaveReviewCardProps {
  item: LeaveRequest;
  /** A decision on this or another request is being sent. */
  isBusy: boolean;
  /** The decision on this request that is being sent. */
  running?: string;
  decide: (decision: LeaveDecision, review: Required<LeaveReview>) => void;
}

export function LeaveReviewCard({ item, isBusy, running, decide }: LeaveReviewCardProps) {
  const { colors } = useTheme();
  const today = dayOf(new Date());
  const { last_working_day } = item;
  // Starts with the day that the member asked for, because a blank day would end their access at once.
  const [lastDay, setLastDay] = useState<string>();
  const effective_last_day = lastDay ?? (last_working_day && last_working_day >= today ? last_working_day : '');
  const [review_note, setNote] = useState('');
  const name = item.member_name || 'Member';
  return (
    <AppSurface gap={16}>
      <View style={styles.texts}>
        <Text variant="titleMedium" role="heading">
          {name}
        </Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {`Role: ${item.role || '—'} · Requested last day: ${last_working_day || '—'}`}
        </Text>
        {/* Requests from this app begin with "Reason: " already. */}
        {item.reason ? <Text variant="bodyMedium">{item.reason.replace(/^(Reason: )?/, 'Reason: ')}</Text> : null}
      </View>
      <DisabledWhileSending isSending={isBusy}>
        <DateField
          title="Effective last day (optional)"
          helperText="YYYY-MM-DD or blank for immediate"
          earliest={today}
          value={effective_last_day}
          onChangeText={setLastDay}
        />
        <FormTextInput
          title="Review note (optional)"
          placeholder="Visible to the member"
          value={review_note}
          onChangeText={setNote}
        />
      </DisabledWhileSending>
      <DecisionButtons
        size="sm"
        choices={['approve', 'reject']}
        about={name}
        isBusy={isBusy}
        running={running}
        decide={(decision) =>
          decide(decision, { effective_last_day: decision === 'approve' ? effective_last_day : '', review_note })
        }
      />
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  texts: { gap: 4 },
});
