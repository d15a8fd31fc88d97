import { useRouter } from 'expo-router';
import { useRef } from 'react';
import { ActivityIndicator, Alert, type ScrollView, StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { buildJoinerProfilePayload } from '@/core/routes/joiner-profile';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import { useSingleAction } from '@/core/use-single-action';
import { AppSurface } from '@/design/surface';
import { useTheme } from '@/design/theme/use-theme';
import { RegionSelects } from '@/forms/region-selects';
import { FormTextInput } from '@/forms/text-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import type { MemberOnboardingStatus } from '@/records/invitation';
import { tellProfileFailure } from '../account/onboarding-account-page';
import { NameFields, PhotoField } from '../account/profile-fields';
import { type ProfileValues, profileUpdateOf, profileValuesOf } from '../account/profile-values';
import { MainButton, SetupPage } from '../setup-page';
import { useMemberSetUp } from './member-set-up';

type Values = ProfileValues & { state: string; city: string; street: string };

const namesOf = (list: { name: string }[] = []) => list.map(({ name }) => name).join(', ') || 'None';

function Membership({ status }: { status: MemberOnboardingStatus | null | undefined }) {
  const { colors } = useTheme();
  return (
    <AppSurface gap={4}>
      <Text variant="titleMedium" role="heading">
        Your membership
      </Text>
      <Text>{`Organization: ${status?.organization_name || 'Current organization'}`}</Text>
      <Text>{`Role: ${status?.role ? capitalizeStr(status.role) : 'Member'}`}</Text>
      <Text>{`Assigned stores: ${namesOf(status?.stores)}`}</Text>
      <Text>{`Responsibilities: ${namesOf(status?.responsibilities)}`}</Text>
      <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
        These are set by the organization and cannot be changed here.
      </Text>
    </AppSurface>
  );
}

/** The second half of a new member's set-up, after which the workspace opens. */
export function MembershipCompleteProfilePage() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, refetchUser } = useLocalAuth();
  const update = useUserUpdate();
  const { status, isLoading, advance } = useMemberSetUp();
  const scrollRef = useRef<ScrollView>(null);

  const save = async ({ state, city, street, ...profile }: Values) => {
    if (!user?.id) return;
    const fields = profileUpdateOf(profile);
    if (!fields.first_name || !fields.last_name) {
      Alert.alert('Profile', 'Enter your first and last name.');
      return;
    }
    const data = { ...fields, phone: fields.phone.trim(), address: { state, city, street: street.trim() } };
    try {
      await update.mutateAsync({ id: user.id, data });
      await advance(buildJoinerProfilePayload(data));
      if (!status?.policies_accepted_at) {
        router.replace(APP_ROUTES.membershipWelcome);
        return;
      }
      await advance({ action: 'complete' });
      await refetchUser();
      router.replace(APP_ROUTES.appIndex);
    } catch (error) {
      tellProfileFailure(error, 'Profile');
    }
  };

  const { state = '', city = '', street = '' } = user?.address ?? {};
  const [form, f] = useAppForm<Values>(
    { ...profileValuesOf(user), state, city, street },
    { scrollViewRef: scrollRef, onSubmit: save },
  );
  const [submit, isSaving] = useSingleAction(form.submit);
  const stateField = f.name('state', { label: 'State' });
  const cityField = f.name('city', { label: 'City' });

  if (isLoading) {
    return (
      <SetupPage title="Complete profile" variant="membership">
        <ActivityIndicator color={colors.primary} style={styles.spinner} />
      </SetupPage>
    );
  }

  return (
    <SetupPage
      title="Complete profile"
      variant="membership"
      scrollRef={scrollRef}
      footer={<MainButton label="Save and finish" loading={isSaving} onPress={submit} />}
    >
      <Membership status={status} />
      <AppForm {...form.formProps}>
        <Text style={{ color: colors.textSecondary }}>
          Review your personal details. Existing information is already filled in.
        </Text>
        <PhotoField raw={f.raw} />
        <NameFields name={f.name} />
        <FormTextInput
          {...f.telephone('phone', { label: 'Phone number' })}
          title="Phone number"
          placeholder="Phone number"
        />
        <RegionSelects
          state={stateField.value}
          city={cityField.value}
          onChange={(region) => {
            stateField.onChangeText(region.state);
            cityField.onChangeText(region.city);
          }}
        />
        <FormTextInput
          {...f.name('street', { label: 'Street address' })}
          title="Street address"
          placeholder="Street address"
        />
      </AppForm>
    </SetupPage>
  );
}

const styles = StyleSheet.create({ spinner: { marginTop: 48 } });
