import { useRouter } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { Icon, Text } from 'react-native-paper';
import { clearPendingReferralCodes } from '@/affiliate/pending-referral';
import { useAffiliateActivate } from '@/affiliate/queries';
import { countryOfTimeZone, deviceTimeZone } from '@/core/formats/device-time-zone';
import { isNetworkError } from '@/core/requests/api-error';
import { isActivatedAffiliate } from '@/core/routes/affiliate-accounts';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useUserUpdate } from '@/core/session/user-queries';
import { useSingleAction } from '@/core/use-single-action';
import { useTheme } from '@/design/theme/use-theme';
import { PhoneNumberInput } from '@/forms/phone-input';
import { AppForm, useAppForm } from '@/forms/use-app-form';
import { tellProfileFailure } from '../account/onboarding-account-page';
import { NameFields, PhotoField } from '../account/profile-fields';
import { type ProfileValues, profileUpdateOf, profileValuesOf } from '../account/profile-values';
import { useOnboardingStore } from '../draft/onboarding-store';
import { MainButton, SetupPage } from '../setup-page';
import { useReturnToAffiliateAccount } from '../use-return-to-affiliate-account';

function FixedEmail({ email }: { email?: string }) {
  const { colors } = useTheme();
  return (
    <View style={styles.email}>
      <Text variant="titleMedium">Email address</Text>
      <View style={[styles.box, { borderColor: colors.outlineVariant, backgroundColor: colors.surfaceVariant }]}>
        <Icon source="email-outline" size={20} color={colors.textSecondary} />
        <Text numberOfLines={1} style={styles.address}>
          {email || '–'}
        </Text>
        <Icon source="lock-outline" size={18} color={colors.textSecondary} />
      </View>
      <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
        This is the email connected to your Kelvaro account.
      </Text>
    </View>
  );
}

/** The last step towards an affiliate account. */
export function AffiliateProfileScreen() {
  const router = useRouter();
  const { colors } = useTheme();
  const { user, refetchUser } = useLocalAuth();
  const update = useUserUpdate();
  const activate = useAffiliateActivate();
  const { state, reset } = useOnboardingStore();
  const { isActivatedAffiliate: isActivated, returnToAffiliateAccount } = useReturnToAffiliateAccount();
  const scrollRef = useRef<ScrollView>(null);
  const [countryCode] = useState(() => countryOfTimeZone(deviceTimeZone())?.code ?? 'US');

  const finish = async (values: ProfileValues) => {
    if (!user?.id) return;
    const { referral_source: source = 'organic', referrer_code: code } = state.affiliate ?? {};
    try {
      await update.mutateAsync({ id: user.id, data: profileUpdateOf(values) });
      await activate.mutateAsync({ source, code });
    } catch (error) {
      // Without a reply only the user's record can tell whether there is an account now.
      const record = isNetworkError(error) ? await refetchUser().catch(() => null) : null;
      if (!isActivatedAffiliate(record)) {
        tellProfileFailure(error);
        return;
      }
    }
    // The account exists. With it this page closes, so nothing below may need it.
    await clearPendingReferralCodes(user.id).catch(() => undefined);
    reset();
    router.replace(APP_ROUTES.appIndex);
  };
  const [form, f] = useAppForm(profileValuesOf(user), { scrollViewRef: scrollRef, onSubmit: finish });
  const [submit, isBusy] = useSingleAction(form.submit);

  useEffect(() => {
    if (isActivated && !isBusy) returnToAffiliateAccount();
  }, [isActivated, isBusy, returnToAffiliateAccount]);

  if (isActivated) return <SetupPage title="Affiliate Profile" variant="affiliate" />;

  return (
    <SetupPage
      title="Affiliate Profile"
      variant="affiliate"
      scrollRef={scrollRef}
      picture={
        <View style={[styles.tile, { backgroundColor: colors.primaryContainer }]}>
          <Icon source="account-heart-outline" size={32} color={colors.primary} />
        </View>
      }
      heading="Let's get to know you"
      intro="Complete your profile so we can personalize your affiliate account and make your referrals easier to manage."
      footer={
        <>
          <MainButton label="Complete setup" loading={isBusy} onPress={submit} />
          <Text variant="bodySmall" style={[styles.centred, { color: colors.textSecondary }]}>
            You'll go straight to your affiliate dashboard.
          </Text>
        </>
      }
    >
      <AppForm {...form.formProps}>
        <PhotoField raw={f.raw} />
        <Text variant="bodySmall" style={[styles.centred, { color: colors.textSecondary }]}>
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
      </AppForm>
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
