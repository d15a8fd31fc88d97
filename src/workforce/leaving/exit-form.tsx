import { Text } from 'react-native-paper';
import { AppSurface } from '@/design/cards/surface';
import { FormTextInput } from '@/forms/text-input';
import { FormPage, type FormPageProps } from '@/pages/form-page';
import { useSaveForm } from '@/pages/use-save-form';
import { PARTNER_GOVERNANCE_EXPIRY_DAYS } from '../governance-rules';
import { useExitRequest } from './queries';

interface ExitFormProps {
  frame: Pick<FormPageProps, 'title' | 'header'>;
  orgId: number;
  onSubmitted: () => void;
}

/** Asks the other leaders to let a partner leave. */
export function ExitForm({ frame, orgId, onSubmitted }: ExitFormProps) {
  const request = useExitRequest(orgId);
  const form = useSaveForm({
    start: { reason: '' },
    save: ({ reason }) => request.mutateAsync({ action: 'leave', reason: reason.trim() || 'Partner leave request' }),
    onSaved: onSubmitted,
    failed: { title: 'Partner exit', message: 'Partner exit requires a mutual-consent backend contract.' },
  });
  return (
    <FormPage {...frame} form={form} action={{ label: 'Request exit', leadsOn: true }}>
      <AppSurface gap={16}>
        <Text variant="titleMedium" role="heading">
          Request partner exit
        </Text>
        <Text variant="bodyMedium">
          {`Partners cannot leave unilaterally. The remaining owner or partners must accept. Unaccepted requests expire after ${PARTNER_GOVERNANCE_EXPIRY_DAYS} days.`}
        </Text>
        <FormTextInput
          title="Reason (optional)"
          placeholder="Why are you requesting an exit?"
          multiline
          numberOfLines={4}
          {...form.f.text('reason')}
        />
      </AppSurface>
    </FormPage>
  );
}
