import { useState } from 'react';
import { getEmailValidationMessage } from '@/auth/auth-errors';
import { useLocalAuth } from '@/core/session/auth-context';
import { FormTextInput } from '@/forms/text-input';
import { trimmed } from '../account/profile-values';
import { OwnerProfilePicture } from '../pictures/owner-profile';
import { SetupPage } from '../setup-page';
import { useOwnerStep, useStepForm } from './use-owner-step';

const PHONE = /^\+?[\d\s().-]{7,20}$/;

export function OwnerProfilePage() {
  const { user } = useLocalAuth();
  const { profile, goOn } = useOwnerStep('owner-profile');
  const start = {
    first_name: profile.first_name || user?.first_name || '',
    last_name: profile.last_name || user?.last_name || '',
    phone: profile.phone || user?.phone || '',
    email: profile.email || user?.email || '',
  };
  const form = useStepForm(start, (answers) => goOn({ profile: trimmed(answers) }));
  const { f } = form;
  const [isEmailFixed] = useState(start.email !== '');

  return (
    <SetupPage
      title="Profile"
      form={form}
      picture={<OwnerProfilePicture width={120} height={100} />}
      heading="Who's in charge"
      intro="This profile helps your team know who manages this organization."
    >
      <FormTextInput {...f.firstName('first_name', { required: true, label: 'First name' })} />
      <FormTextInput {...f.lastName('last_name', { required: true, label: 'Last name' })} />
      <FormTextInput
        {...f.telephone('phone', {
          required: true,
          label: 'Phone',
          validate: (text) => PHONE.test(text.trim()) || 'Enter a valid phone number.',
        })}
      />
      <FormTextInput
        {...f.email('email', { required: true, label: 'Email', validate: getEmailValidationMessage })}
        editable={!isEmailFixed}
        helperText={isEmailFixed ? 'This is your primary email and cannot be modified' : undefined}
      />
    </SetupPage>
  );
}
