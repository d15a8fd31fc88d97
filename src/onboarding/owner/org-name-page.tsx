import { useRef } from 'react';
import type { ScrollView } from 'react-native';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { OrgNamePicture } from '../pictures/org-name';
import { ContinueButton, SetupPage } from '../setup-page';
import { LengthCount } from './length-count';
import { useOwnerStep } from './use-owner-step';

const MAX_LENGTH = 60;

export function OrgNamePage() {
  const { organization, goOn } = useOwnerStep('org-name');
  const scrollRef = useRef<ScrollView>(null);
  const [form, f] = useAppForm(
    { name: organization.name ?? '' },
    {
      scrollViewRef: scrollRef,
      onChange: ({ name }) => {
        if (name.length > MAX_LENGTH) form.setValues({ name: name.slice(0, MAX_LENGTH) });
      },
      onSubmit: ({ name }) => goOn({ organization: { name: name.trim() } }),
    },
  );
  return (
    <SetupPage
      title="Name"
      scrollRef={scrollRef}
      picture={<OrgNamePicture width={200} height={120} />}
      heading="What's your organization name?"
      intro="This will be your business or company name on Kelvaro."
      footer={<ContinueButton onPress={form.submit} />}
    >
      <AppForm {...form.formProps}>
        <LengthCount length={form.values.name.length} max={MAX_LENGTH} />
        <FormTextInput
          {...f.name('name', { required: true, label: 'Organization name' })}
          onSubmitEditing={form.submit}
        />
      </AppForm>
    </SetupPage>
  );
}
