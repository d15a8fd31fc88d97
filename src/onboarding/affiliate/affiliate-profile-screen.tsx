import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAffiliateActivate } from '@/affiliate/queries';
import { countryOfTimeZone, getUserTimezone } from '@/core/formats/device-time-zone';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useTheme } from '@/design/theme/use-theme';
import { PhoneNumberInput } from '@/forms/phone-input';
import { useSaveForm } from '@/pages/use-save-form';
import type { AuthUser } from '@/records/user';
import { useProfileUpdate } from '@/settings/profile/use-profile-update';
import { NameFields, PhotoField } from '../account/profile-fields';
import { PROFILE_NOT_SAVED, profileUpdateOf, profileValuesOf } from '../account/profile-values';
import { useOnboardingStore } from '../draft/onboarding-store';
import { MainButton, SetupPage } from '../setup-page';
import { useReturnToAffiliateAccount } from '../use-return-to-affiliate-account';

function FixedEmail({ email }: Pick<AuthUser, 'email'>) {
  const { colors } = useTheme();
  return (
    <View style={styles.email}>
      <Text variant="titleMedium">Email address</Text>
      <View style={[styles.box, { borderColor: colors.outlineVariant, backgroundColor: colors.surfaceVariant }]}>
        <Icon source="email-outline" size={20} color={colors.onSurfaceVariant} />
        <Text variant="bodyMedium" numberOfLines={1} style={styles.address}>
          {email || '–'}
        </Text>
        <Icon source="lock-outline" size={18} color={colors.onSurfaceVariant} />
      </View>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        This is the email connected to your Kelvaro account.
      </Text>
    </View>
  );
}

/** Asks for the user's profile and creates the affiliate account. */
export function AffiliateProfileScreen() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, setSignupIntent } = useLocalAuth();
  const updateProfile = useProfileUpdate();
  const activate = useAffiliateActivate();
  const { state, reset } = useOnboardingStore();
  const { isActivatedAffiliate: isActivated, returnToAffiliateAccount } = useReturnToAffiliateAccount();
  const [countryCode] = useState(() => countryOfTimeZone(getUserTimezone())?.code ?? 'US');

  const form = useSaveForm({
    start: profileValuesOf(user),
    save: async (values) => {
      const { referral_source: source = 'organic', referrer_code: code } = state.affiliate ?? {};
      await updateProfile(profileUpdateOf(values));
      await activate.mutateAsync({ source, code });
      setSignupIntent('affiliate');
      // The account exists already, so a failure here is ignored.
      await clearPendingReferralCodes(user?.id).catch(() => undefined);
    },
    onSaved: () => {
      reset();
      router.replace(APP_ROUTES.appIndex);
    },
    failed: PROFILE_NOT_SAVED,
  });
  const { f, isSaving } = form;

  useEffect(() => {
    if (isActivated && !isSaving) returnToAffiliateAccount();
  }, [isActivated, isSaving, returnToAffiliateAccount]);

  if (isActivated) return <SetupPage title="Affiliate Profile" variant="affiliate" />;

  return (
    <SetupPage
      title="Affiliate Profile"
      variant="affiliate"
      form={form}
      picture={
        <View style={[styles.tile, { backgroundColor: colors.primaryContainer }]}>
          <Icon source="account-heart-outline" size={32} color={colors.primary} />
        </View>
      }
      heading="Let's get to know you"
      intro="Complete your profile so we can personalize your affiliate account and make your referrals easier to manage."
      footer={
        <>
          <MainButton label="Complete setup" loading={isSaving} onPress={form.submit} />
          <Text variant="bodySmall" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
            You'll go straight to your affiliate dashboard.
          </Text>
        </>
      }
    >
      <PhotoField raw={f.raw} />
      <Text variant="bodySmall" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
        Optional – you can change this later.
      </Text>
      <NameFields name={f.name} />
      <PhoneNumberInput
        telephone={f.telephone}
        fieldName="phone"
        title="Phone number"
        required
        placeholder="Phone number"
        countryCode={countryCode}
      />
      <FixedEmail email={user?.email} />
      <View style={styles.notice}>
        <Icon source="shield-check-outline" size={20} color={colors.primary} />
        <Text variant="bodySmall" style={styles.address}>
          Your profile information is used to operate your Kelvaro account and affiliate activity.
        </Text>
      </View>
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  tile: { width: 64, height: 64, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
  email: { gap: 6 },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 48,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
  },
  address: { flex: 1 },
  notice: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
