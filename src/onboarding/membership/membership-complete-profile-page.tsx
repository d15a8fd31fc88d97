/*
 * Shows a new member what the organization has set for them and lets them complete their own
 * profile. The form starts from the signed-in user's data, while the set-up status is loaded
 * separately and decides what saving does. Saving updates the profile first and then reports the
 * step to the set-up. The set-up is completed only if the policies were accepted before; otherwise
 * the user is sent back to the welcome page.
 */
import { useRouter } from 'expo-router';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { buildJoinerProfilePayload } from '@/core/routes/joiner-profile';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { RegionSelects } from '@/forms/region-selects';
import { FormTextInput } from '@/forms/text-input';
import { namesOf } from '@/organizations/invitations/invitation-words';
import { Loading } from '@/pages/instead-of-data';
import { useSaveForm } from '@/pages/use-save-form';
import type { MemberOnboardingStatus } from '@/records/invitation';
import { useProfileUpdate } from '@/settings/profile/use-profile-update';
import { NameFields, PhotoField } from '../account/profile-fields';
import { PROFILE_NOT_SAVED, type ProfileValues, profileUpdateOf, profileValuesOf } from '../account/profile-values';
import { MainButton, SetupPage } from '../setup-page';
import { finishSetUpStep, useMemberSetUp } from './member-set-up';
import { SetUpLater } from './other-businesses';

/**
 * The address parts are flat fields next to the profile values, and are put back into an address
 * object on saving.
 */
type Values = ProfileValues & { state: string; city: string; street: string };

/**
 * The status can be null after a failed load. The card then shows its fallback texts, and the
 * profile below can still be edited.
 */
function Membership({ status }: { status: MemberOnboardingStatus | null | undefined }) {
  const { colors } = useTheme();
  return (
    <AppSurface gap={4}>
      <Text variant="titleMedium" role="heading">
        Your membership
      </Text>
      <Text variant="bodyMedium">{`Organization: ${status?.organization_name || 'Current organization'}`}</Text>
      <Text variant="bodyMedium">{`Role: ${status?.role ? capitalizeStr(status.role) : 'Member'}`}</Text>
      <Text variant="bodyMedium">{`Assigned stores: ${namesOf(status?.stores ?? [])}`}</Text>
      <Text variant="bodyMedium">{`Responsibilities: ${namesOf(status?.responsibilities ?? [])}`}</Text>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        These are set by the organization and cannot be changed here.
      </Text>
    </AppSurface>
  );
}

/** The last step of a new member's set-up: their profile. */
export function MembershipCompleteProfilePage() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, refetchUser } = useLocalAuth();
  const updateProfile = useProfileUpdate();
  const { status, isLoading } = useMemberSetUp();
  // This is also false if the status could not be loaded. The user is then led to the welcome page
  // after saving, and the set-up is not completed on a guess.
  const hasAccepted = Boolean(status?.policies_accepted_at);
  const { state, city, street } = user?.address ?? {};

  // Missing address parts start as empty texts, so that the fields hold strings from the first
  // render.
  const form = useSaveForm<Values, void>({
    start: { ...profileValuesOf(user), state: state ?? '', city: city ?? '', street: street ?? '' },
    // The address parts are taken out first, so the rest can go to profileUpdateOf as plain
    // profile values. The phone number and street are trimmed here, while the state and city are
    // sent as they were chosen.
    save: async ({ state, city, street, ...profile }) => {
      const data = {
        ...profileUpdateOf({ ...profile, phone: profile.phone.trim() }),
        // The country has no field here and stays as it is.
        address: { ...user?.address, state, city, street: street.trim() },
      };
      // The order matters. Each request waits for the one before, so a failure stops the rest and
      // the set-up is not completed with an unsaved profile. Another attempt starts again from the
      // profile update.
      await updateProfile(data);
      await finishSetUpStep(buildJoinerProfilePayload(data));
      // Returning here still counts as a successful save, so onSaved runs and leads to the welcome
      // page.
      if (!hasAccepted) return;
      await finishSetUpStep({ action: 'complete' });
      // Reloads the user before leaving, so that the start page decides with data that reflects
      // the completed set-up.
      await refetchUser();
    },
    onSaved: () => router.replace(hasAccepted ? APP_ROUTES.appIndex : APP_ROUTES.membershipWelcome),
    failed: { ...PROFILE_NOT_SAVED, title: 'Profile' },
  });
  const { f } = form;
  // Both fields belong to the form although no text input is drawn for them; RegionSelects shows
  // their values and changes them.
  const stateField = f.name('state', { label: 'State' });
  const cityField = f.name('city', { label: 'City' });

  return (
    <SetupPage
      title="Complete profile"
      variant="membership"
      form={form}
      footer={<MainButton label="Save and finish" loading={isLoading || form.isSaving} onPress={form.submit} />}
    >
      {isLoading ? (
        <Loading />
      ) : (
        <>
          <Membership status={status} />
          <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
            Review your personal details. Existing information is already filled in.
          </Text>
          <PhotoField raw={f.raw} />
          <NameFields name={f.name} />
          <FormTextInput {...f.telephone('phone', { label: 'Phone number' })} placeholder="Phone number" />
          <RegionSelects
            state={stateField.value}
            city={cityField.value}
            onChange={(region) => {
              // State and city are set together from one region, so a city of the former state
              // does not remain after the state changes.
              stateField.onChangeText(region.state);
              cityField.onChangeText(region.city);
            }}
          />
          <FormTextInput {...f.name('street', { label: 'Street address' })} placeholder="Street address" />
          <SetUpLater />
        </>
      )}
    </SetupPage>
  );
}
