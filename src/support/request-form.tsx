import type { ReactNode } from 'react';
import { Alert, StyleSheet, useWindowDimensions, View } from 'react-native';
import { counted } from '@/core/formats/text';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSiteContext } from '@/core/session/site-context';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import type { FieldOptions } from '@/forms/form-rules';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { FormPage } from '@/pages/form-page';
import type { Refresh } from '@/pages/page';
import { useSaveForm } from '@/pages/use-save-form';
import type { SupportCategory, SupportPriority, SupportRequestDraft } from '@/records/support';
import { SupportAttachmentPicker } from './attachments/attachment-picker';
import type { SupportDraftAttachment } from './attachments/draft-files';
import { useCreateSupportRequest, useUploadSupportAttachments } from './queries';
import { SUPPORT_CATEGORIES, SUPPORT_PRIORITIES } from './request-kit';

type Values = {
  contactEmail: string;
  category: SupportCategory;
  priority: SupportPriority;
  subject: string;
  message: string;
  files: SupportDraftAttachment[];
};

const FIELDS = {
  contactEmail: {
    label: 'Contact email',
    validate: (email) =>
      !email || /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email.trim()) || 'Please enter a valid contact email.',
  },
  subject: {
    label: 'Subject',
    required: true,
    validate: (subject) => subject.trim().length >= 3 || 'Subject is too short. Please add a clear subject.',
  },
  message: {
    label: 'Message',
    required: true,
    validate: (message) =>
      message.trim().length >= 10 || 'Message is too short. Please include enough details so support can help quickly.',
  },
} satisfies Record<string, FieldOptions<string>>;

type RequestFormProps = {
  refresh: Refresh;
  above: ReactNode;
  /** Shown below the form. */
  children: ReactNode;
};

export function RequestForm({ refresh, above, children }: RequestFormProps) {
  const { user } = useLocalAuth();
  const { orgId, storeId } = useSiteContext();
  const { fontScale } = useWindowDimensions();
  const create = useCreateSupportRequest();
  const upload = useUploadSupportAttachments();

  const toDraft = ({ contactEmail, category, priority, subject, message }: Values): SupportRequestDraft => ({
    contact_email: contactEmail.trim() || undefined,
    category,
    priority,
    subject: subject.trim(),
    message: message.trim(),
    organization_id: orgId || undefined,
    store_id: storeId || undefined,
  });

  const title = 'Request submitted';
  const form = useSaveForm<Values, number>({
    start: {
      contactEmail: user?.email ?? '',
      category: 'general',
      priority: 'normal',
      subject: '',
      message: '',
      files: [],
    },
    save: async (values) => {
      const { id } = await create.mutateAsync(toDraft(values));
      return values.files.length ? upload.mutateAsync({ requestId: id, files: values.files }) : 0;
    },
    resetAfterSave: true,
    done: (failedFiles) =>
      failedFiles ? undefined : { title, message: 'Your support request was sent. We will follow up soon.' },
    onSaved: (failedFiles) => {
      if (failedFiles)
        Alert.alert(title, `Your request was sent, but ${counted(failedFiles, 'attachment')} could not be uploaded.`);
    },
    failed: { title: 'Submission failed', message: 'We could not submit your support request.', dialog: true },
  });
  const { f, isSaving } = form;

  return (
    <FormPage
      title="Support"
      header={{ hideActions: !orgId }}
      refresh={refresh}
      form={form}
      action={{ label: 'Submit request', icon: 'send' }}
    >
      {above}
      <AppSurface gap={16}>
        <AppSectionHeader
          title="Submit a support request"
          subtitle="Share the issue details so our team can help faster."
        />
        <View style={styles.choices}>
          <View style={[styles.choice, { flexBasis: 168 * fontScale }]}>
            <SelectInput
              border
              options={SUPPORT_CATEGORIES}
              {...f.raw<SupportCategory>('category', { label: 'Category' })}
            />
          </View>
          <View style={[styles.choice, { flexBasis: 112 * fontScale }]}>
            <SelectInput
              border
              options={SUPPORT_PRIORITIES}
              {...f.raw<SupportPriority>('priority', { label: 'Priority' })}
            />
          </View>
        </View>
        <FormTextInput placeholder="you@example.com" {...f.email('contactEmail', FIELDS.contactEmail)} />
        <FormTextInput placeholder="Short summary" {...f.text('subject', FIELDS.subject)} />
        <FormTextInput
          multiline
          numberOfLines={5}
          placeholder="Tell us what happened, what you expected, any error details"
          {...f.text('message', FIELDS.message)}
        />
        <SupportAttachmentPicker
          files={form.form.values.files}
          onChange={(files) => form.form.setField('files', files)}
          isSending={isSaving}
        />
      </AppSurface>
      {children}
    </FormPage>
  );
}

const styles = StyleSheet.create({
  // Side by side if the longest options fit.
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  choice: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
});
