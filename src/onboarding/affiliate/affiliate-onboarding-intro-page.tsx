import { useRouter } from 'expo-router';
import { Fragment, useRef } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import { Divider, Icon, Text } from 'react-native-paper';
import { useAffiliateProfile } from '@/affiliate/queries';
import { ReferralAttributionForm, type ReferralAttributionHandle } from '@/affiliate/referral-attribution-form';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { AppSurface } from '@/design/cards/surface';
import type { GlyphName } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { useOnboardingStore } from '../draft/onboarding-store';
import { AffiliateEarnPicture } from '../pictures/affiliate-earn';
import { MainButton, SetupPage } from '../setup-page';
import { useReturnToAffiliateAccount } from '../use-return-to-affiliate-account';

type EarningMethodProps = {
  icon: GlyphName;
  title: string;
  description: string;
  backgroundColor: string;
  iconColor: string;
};

function EarningMethod({ icon, title, description, backgroundColor, iconColor }: EarningMethodProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.method}>
      <View style={[styles.tile, { backgroundColor }]}>
        <Icon source={icon} size={24} color={iconColor} />
      </View>
      <View style={styles.texts}>
        <Text variant="titleMedium" style={styles.bold}>
          {title}
        </Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {description}
        </Text>
      </View>
    </View>
  );
}

function EarningMethods() {
  const { colors } = useTheme();
  const methods: EarningMethodProps[] = [
    {
      icon: 'handshake-outline',
      title: 'Business referrals',
      description: 'Refer business owners and earn a commission when an eligible referral becomes a paying business.',
      backgroundColor: colors.primaryContainer,
      iconColor: colors.primary,
    },
    {
      icon: 'trending-up',
      title: 'Business upgrades',
      description: 'Earn again when businesses that you referred upgrade to eligible higher plans.',
      backgroundColor: colors.secondaryContainer,
      iconColor: colors.secondary,
    },
    {
      icon: 'account-network-outline',
      title: 'Referral network',
      description:
        'Earn network commission when people you referred bring businesses too, up to 2 referral levels deep.',
      backgroundColor: colors.tertiaryContainer,
      iconColor: colors.tertiary,
    },
  ];
  return (
    <View style={styles.methods}>
      {methods.map((method, index) => (
        <Fragment key={method.title}>
          {index > 0 ? <Divider /> : null}
          <EarningMethod {...method} />
        </Fragment>
      ))}
    </View>
  );
}

/** Explains the affiliate programme, and asks who referred the user. */
export function AffiliateOnboardingIntroPage() {
  const router = useRouter();
  const { colors } = useTheme();
  const { state, setIntent, updateAffiliate, chooseDifferentSetup } = useOnboardingStore();
  const { isActivatedAffiliate, returnToAffiliateAccount } = useReturnToAffiliateAccount(useAffiliateProfile().data);
  const attribution = useRef<ReferralAttributionHandle>(null);
  const scrollRef = useRef<ScrollView>(null);

  /** Opens the choice of set-ups again if this page has replaced it. */
  const goBack = () => {
    if (router.canGoBack()) {
      router.back();
      return;
    }
    chooseDifferentSetup();
    router.replace(APP_ROUTES.onboardingPath);
  };

  const [start, isStarting] = useSingleAction(async () => {
    if (state.signupIntent !== 'affiliate') setIntent('affiliate');
    const answer = await attribution.current?.submit();
    if (!answer?.ok) {
      // Shows the unanswered question, which is at the end of the page.
      scrollRef.current?.scrollToEnd();
      return;
    }
    updateAffiliate({ referral_source: answer.source, referrer_code: answer.referrer_code ?? '' });
    goTo(APP_ROUTES.affiliateOnboardingProfile);
  });

  return (
    <SetupPage
      title="Affiliate Program"
      onBackPress={goBack}
      variant="affiliate"
      scrollRef={scrollRef}
      picture={<AffiliateEarnPicture width={320} height={240} />}
      heading={isActivatedAffiliate ? "You're already an affiliate" : 'Earn with Kelvaro'}
      accent={isActivatedAffiliate ? 'Your account is ready' : 'Refer. Grow. Earn.'}
      intro={
        isActivatedAffiliate
          ? 'You already completed affiliate setup. Go to your account to share your link, track referrals, and earn.'
          : 'Recommend Kelvaro to businesses, help more people discover it, and earn from the value that your referrals create.'
      }
      footer={
        isActivatedAffiliate ? (
          <AppButton mode="contained" size="lg" icon="arrow-right" onPress={() => returnToAffiliateAccount()}>
            Go to my affiliate account
          </AppButton>
        ) : (
          <MainButton label="Start earning" icon="arrow-right" loading={isStarting} onPress={start} />
        )
      }
    >
      <EarningMethods />
      <AppSurface gap={4}>
        <View style={styles.note}>
          <Icon source="information-outline" size={20} color={colors.primary} />
          <Text variant="titleSmall">Simple and transparent</Text>
        </View>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          Follow your referrals, your network and your earnings on the affiliate dashboard. Commission rates,
          qualification rules and payout timing follow the active Kelvaro Affiliate Campaign Rules.
        </Text>
      </AppSurface>
      {isActivatedAffiliate ? null : (
        <>
          <DisabledWhileSending isSending={isStarting}>
            <ReferralAttributionForm ref={attribution} />
          </DisabledWhileSending>
          <View>
            <Text variant="titleMedium" style={styles.centred}>
              Ready to start earning?
            </Text>
            <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
              Complete your profile and we'll prepare your affiliate account.
            </Text>
          </View>
        </>
      )}
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  methods: { gap: 16 },
  method: { flexDirection: 'row', gap: 16 },
  tile: { width: 48, height: 48, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, gap: 2 },
  bold: { fontWeight: '700' },
  note: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  centred: { textAlign: 'center' },
});
