import { Text } from 'react-native-paper';
import { dayOf } from '@/core/formats/calendar-day';
import { AppSurface } from '@/design/cards/surface';
import { DateField } from '@/forms/date-field';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { FormPage, type FormPageProps } from '@/pages/form-page';
import { useSaveForm } from '@/pages/use-save-form';
import { useResignation } from './queries';

const REASONS = ['Personal reasons', 'Role changed', 'Moving to another work', 'Other'].map((reason) => ({
  label: reason,
  value: reason,
}));

const EMPTY = { reason: '', details: '', last_working_day: '', handover: '' };
type Resignation = typeof EMPTY;

/** Joins the answers into one text for the leaders: "Reason: …", "Details: …", "Handover: …". */
export function leaveReason({ reason, details, handover }: Omit<Resignation, 'last_working_day'>): string {
  const notes = handover.trim();
  return [`Reason: ${reason}`, `Details: ${details.trim()}`, notes && `Handover: ${notes}`]
    .filter(Boolean)
    .join('\n\n');
}

const filled = (problem: string) => ({ validate: (value: string) => value.trim() !== '' || problem });

type ResignationFormProps = { frame: Pick<FormPageProps, 'title' | 'header'>; onSubmitted: () => void };

export function ResignationForm({ frame, onSubmitted }: ResignationFormProps) {
  const resignation = useResignation();
  const form = useSaveForm({
    start: EMPTY,
    save: (values) => {
      const day = values.last_working_day.trim();
      return resignation.mutateAsync({
        last_working_day: day,
        reason: leaveReason(values),
        effective_last_day: day,
      });
    },
    onSaved: onSubmitted,
    failed: { title: 'Leave Organization', message: 'Unable to submit leave request.' },
  });
  const { f } = form;
  return (
    <FormPage {...frame} form={form} action={{ label: 'Submit Request', leadsOn: true }}>
      <AppSurface gap={16}>
        <Text variant="titleMedium" role="heading">
          Request to leave
        </Text>
        <Text variant="bodyMedium">
          An org leader must approve this request. You can cancel it while it is pending.
        </Text>
        <SelectInput
          border
          label="Reason for leaving"
          options={REASONS}
          {...f.raw<string>('reason', filled('Select a reason for leaving.'))}
        />
        <FormTextInput
          title="Detailed explanation"
          placeholder="Tell us more about your reason for leaving..."
          multiline
          numberOfLines={5}
          {...f.text('details', filled('Tell us a little more about your reason for leaving.'))}
        />
        <DateField
          title="Last working date"
          earliest={dayOf(new Date())}
          {...f.day('last_working_day', filled('Choose your last working date in YYYY-MM-DD format.'))}
        />
        <FormTextInput
          title="Handover notes (optional)"
          placeholder="Any additional information for handover..."
          multiline
          numberOfLines={4}
          {...f.text('handover')}
        />
      </AppSurface>
    </FormPage>
  );
}
