import { useState } from 'react';
import { kebabCase } from '@/core/formats/kebab-case';
import { finishHandle, HandleField, MAX_HANDLE_LENGTH, useHandleCheck } from '@/organizations/handle-field';
import { OrgHandlePicture } from '../pictures/org-slug';
import { SetupPage } from '../setup-page';
import { LengthCount } from './length-count';
import { useOwnerStep, useStepForm } from './use-owner-step';

const WORDS = { checking: 'Checking handle availability...', free: 'This handle is available.' };

export function OrgSlugPage() {
  const { organization, refusedHandle, goOn } = useOwnerStep('org-slug');
  const [proposed] = useState(() => (organization.slug || kebabCase(organization.name ?? '')).trim().toLowerCase());
  const form = useStepForm({ slug: proposed }, ({ slug }) => goOn({ organization: { slug: finishHandle(slug) } }));
  const { slug } = form.form.values;
  // The proposed handle is only checked if the backend has refused it before.
  const check = useHandleCheck(slug, proposed === refusedHandle ? '' : proposed);
  const field = form.f.name('slug', {
    required: true,
    maxLength: MAX_HANDLE_LENGTH,
    label: 'Handle (slug)',
    validate: check.validate,
  });

  return (
    <SetupPage
      title="Handle"
      form={form}
      picture={<OrgHandlePicture width={160} height={120} />}
      heading="Choose a unique handle (slug)"
      intro="This will be used in your profile and shop links."
    >
      <LengthCount length={slug.length} max={MAX_HANDLE_LENGTH} />
      <HandleField {...field} check={check} words={WORDS} onSubmitEditing={form.submit} />
    </SetupPage>
  );
}
