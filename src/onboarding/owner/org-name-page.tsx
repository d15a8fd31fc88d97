import { charactersOf, cutText } from '@/core/formats/text';
import { FormTextInput } from '@/forms/text-input';
import { OrgNamePicture } from '../pictures/org-name';
import { SetupPage } from '../setup-page';
import { LengthCount } from './length-count';
import { useOwnerStep, useStepForm } from './use-owner-step';

const MAX_LENGTH = 60;

export function OrgNamePage() {
  const { organization, goOn } = useOwnerStep('org-name');
  const form = useStepForm({ name: organization.name ?? '' }, ({ name }) =>
    goOn({ organization: { name: name.trim() } }),
  );
  const name = form.f.name('name', { required: true, label: 'Organization name' });

  return (
    <SetupPage
      title="Name"
      form={form}
      picture={<OrgNamePicture width={200} height={120} />}
      heading="What's your organization name?"
      intro="This will be your business or company name on Kelvaro."
    >
      <LengthCount length={charactersOf(name.value).length} max={MAX_LENGTH} />
      <FormTextInput
        {...name}
        onChangeText={(text) => name.onChangeText(cutText(text, MAX_LENGTH))}
        onSubmitEditing={form.submit}
      />
    </SetupPage>
  );
}
