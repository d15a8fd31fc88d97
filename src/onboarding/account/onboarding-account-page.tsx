import { useRouter } from 'expo-router';
import { useRef } from 'react';
import { Alert, type ScrollView } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import { useSingleAction } from '@/core/use-single-action';
import { useTheme } from '@/design/theme/use-theme';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { menuVariantFromIntent } from '../draft/onboarding-draft';
import { useOnboardingStore } from '../draft/onboarding-store';
import { MainButton, SetupPage } from '../setup-page';
import { NameFields, PhotoField } from './profile-fields';
import { type ProfileValues, profileUpdateOf, profileValuesOf } from './profile-values';

export const tellProfileFailure = (error: unknown, title = 'Unable to save profile') =>
  Alert.alert(title, (error instanceof Error && error.message) || "We couldn't save your profile. Please try again.");

/** Corrections to the own record in the middle of a set-up, which stays where it is. */
export function OnboardingAccountPage() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user } = useLocalAuth();
  const update = useUserUpdate();
  const { state } = useOnboardingStore();
  const scrollRef = useRef<ScrollView>(null);

  const save = async (values: ProfileValues) => {
    if (!user?.id) return;
    try {
      await update.mutateAsync({ id: user.id, data: profileUpdateOf(values) });
    } catch (error) {
      tellProfileFailure(error);
      return;
    }
    if (router.canGoBack()) router.back();
    else router.replace(APP_ROUTES.appIndex);
  };
  const [form, f] = useAppForm(profileValuesOf(user), { scrollViewRef: scrollRef, onSubmit: save });
  const [submit, isSaving] = useSingleAction(form.submit);

  return (
    <SetupPage
      title="Account & Profile"
      variant={menuVariantFromIntent(state.signupIntent)}
      scrollRef={scrollRef}
      footer={<MainButton label="Save" loading={isSaving} onPress={submit} />}
    >
      <AppForm {...form.formProps}>
        <Text style={{ color: colors.textSecondary }}>
          Update your name, photo, or phone. This does not finish onboarding.
        </Text>
        <PhotoField raw={f.raw} />
        <NameFields name={f.name} />
        <FormTextInput
          {...f.telephone('phone', { label: 'Phone number' })}
          title="Phone number"
          placeholder="Enter your phone number"
        />
      </AppForm>
    </SetupPage>
  );
}
