import { Text } from 'react-native-paper';
import { useLeavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import { useSaveForm } from '@/pages/use-save-form';
import { useProfileUpdate } from '@/settings/profile/use-profile-update';
import { menuVariantFromIntent } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';
import { MainButton, SetupPage } from '../setup-page';
import { NameFields, PhotoField } from './profile-fields';
import { PROFILE_NOT_SAVED, profileUpdateOf, profileValuesOf, trimmed } from './profile-values';

/** Changes the user's profile during a set-up, and the same answers in the draft, which is sent at the end. */
export function OnboardingAccountPage() {
  const { colors } = useTheme();
  const { user } = useLocalAuth();
  const { state, updateOwner } = useOnboardingStore();
  const updateProfile = useProfileUpdate();

  const form = useSaveForm({
    start: profileValuesOf(user),
    save: async (values, { photo: _photo, ...answers }) => {
      await updateProfile(profileUpdateOf(values));
      updateOwner({ profile: trimmed(answers) });
    },
    onSaved: useLeavePage(),
    failed: PROFILE_NOT_SAVED,
  });

  return (
    <SetupPage
      title="Account & Profile"
      variant={menuVariantFromIntent(state.signupIntent)}
      form={form}
      footer={<MainButton label="Save" loading={form.isSaving} onPress={form.submit} />}
    >
      <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
        Update your name, photo, or phone. This does not finish onboarding.
      </Text>
      <PhotoField raw={form.f.raw} />
      <NameFields name={form.f.name} />
      <FormTextInput {...form.f.telephone('phone', { label: 'Phone number' })} placeholder="Enter your phone number" />
    </SetupPage>
  );
}
