import { type Href, useIsFocused, useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { capitalize } from '@/core/formats/text';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/button';
import type { GlyphName } from '@/design/glyph';
import { Touchable } from '@/design/touchable';
import { ValueRow } from '@/design/value-row';
import { DataPage } from '@/pages/data-page';
import type { AffiliateDashboard } from '@/records/affiliate';
import { useAffiliateDashboard } from './queries';
import { formatRate, QuickAction, ReferCard, ReferSectionHeader, StatTile } from './refer-kit';
import { copyOrShare, shareInvitation } from './sharing';

const amountOf = (value?: number | string | null) => Number(value) || 0;

const ACTIONS: [label: string, icon: GlyphName, page: Href][] = [
  ['Share Link', 'share-variant-outline', APP_ROUTES.orgAffiliateShare],
  ['My Network', 'account-group-outline', APP_ROUTES.orgAffiliateNetwork],
  ['My Earnings', 'cash-multiple', APP_ROUTES.orgAffiliateEarnings],
  ['Achievements', 'medal-outline', APP_ROUTES.orgAffiliateAchievements],
  ['Referral Insights', 'chart-line', APP_ROUTES.orgAffiliateInsights],
  ['Campaign Rules', 'bullhorn-outline', APP_ROUTES.orgAffiliateCampaign],
  ['My Wallet', 'wallet-outline', APP_ROUTES.orgWallet],
];

function useOpen() {
  const router = useRouter();
  return (page: Href) => () => router.navigate(page);
}

/** The first page of affiliates without a business. */
export function AffiliateDashboardPage() {
  const open = useOpen();
  const { hasOrganization } = useLocalAuth();
  const profile = { icon: 'account-circle-outline', label: 'Open profile', onPress: open(APP_ROUTES.affiliateProfile) };
  return (
    <DataPage
      title="My Affiliate"
      header={{
        hideActions: true,
        // Members of a business come here from their profile.
        noBack: !hasOrganization,
        onBackPress: () => leavePage(APP_ROUTES.orgProfile),
        actions: [profile],
      }}
      query={useAffiliateDashboard(useIsFocused())}
      failed="Unable to load dashboard."
    >
      {({ profile, earnings, stats }) => (
        <>
          <Greeting {...profile} />
          <Earnings {...earnings} />
          <ReferSectionHeader title="Referral Code" />
          <ReferralCode {...profile} />
          <ReferSectionHeader title="Network snapshot" />
          <NetworkSnapshot {...stats} />
          <ReferSectionHeader title="Quick Actions" />
          <View style={styles.actions}>
            {ACTIONS.map(([label, icon, page]) => (
              <QuickAction key={label} label={label} icon={icon} onPress={open(page)} />
            ))}
          </View>
        </>
      )}
    </DataPage>
  );
}

function Greeting({ display_name, first_name }: AffiliateDashboard['profile']) {
  const name = display_name || first_name || 'there';
  return (
    <Text variant="titleLarge" role="heading" style={styles.greeting}>
      {`Welcome, ${capitalize(name.toLowerCase())}`}
    </Text>
  );
}

function Earnings({ total, this_month, withdrawable, pending }: AffiliateDashboard['earnings']) {
  const open = useOpen();
  const { formatPrice } = useAppSettings();
  const withdrawn = roundMoney(amountOf(total) - amountOf(withdrawable));
  const figures = [
    ['Total Earnings', amountOf(total)],
    ['This Month', amountOf(this_month)],
  ] as const;
  const lines = [
    ['Total withdrawals', withdrawn, APP_ROUTES.orgWalletWithdrawals],
    ['Withdrawable', amountOf(withdrawable), APP_ROUTES.orgWallet],
    ['Pending', amountOf(pending), APP_ROUTES.orgAffiliateEarnings],
  ] as const;
  const openEarnings = open(APP_ROUTES.orgAffiliateEarnings);
  return (
    <ReferCard>
      <View style={styles.block}>
        <View style={styles.tiles}>
          {figures.map(([label, amount]) => (
            <StatTile large key={label} label={label} value={formatPrice(amount)} onPress={openEarnings} />
          ))}
        </View>
        <View>
          {lines.map(([label, amount, page]) => (
            <Touchable key={label} bleed={16} onPress={open(page)} style={styles.line}>
              <ValueRow label={label} value={formatPrice(amount)} />
            </Touchable>
          ))}
        </View>
      </View>
    </ReferCard>
  );
}

function ReferralCode(profile: AffiliateDashboard['profile']) {
  const copyCode = () => void copyOrShare(profile.code, 'Referral code copied.');
  const shareLink = () => void shareInvitation(profile);
  return (
    <ReferCard>
      <View style={[styles.block, styles.code]}>
        <Text variant="headlineSmall" selectable style={[styles.bold, styles.codeText]}>
          {profile.code}
        </Text>
        <View style={styles.buttons}>
          <AppButton mode="outlined" size="sm" icon="content-copy" onPress={copyCode}>
            Copy
          </AppButton>
          <AppButton mode="contained" size="sm" icon="share-variant-outline" onPress={shareLink}>
            Share
          </AppButton>
        </View>
      </View>
    </ReferCard>
  );
}

function NetworkSnapshot(stats: AffiliateDashboard['stats']) {
  const open = useOpen();
  const openNetwork = open(APP_ROUTES.orgAffiliateNetwork);
  const figures = [
    ['Business referrals', stats.business_referrals ?? stats.owner_affiliates ?? 0],
    ['Affiliate referrals', stats.affiliate_referrals ?? 0],
    ['Network', stats.network_referrals ?? stats.referrers ?? 0],
  ] as const;
  return (
    <ReferCard>
      <View style={[styles.block, styles.tiles]}>
        {figures.map(([label, count]) => (
          <StatTile key={label} label={label} value={count} onPress={openNetwork} />
        ))}
        <StatTile
          label="Conversion"
          value={formatRate(stats.conversion_rate)}
          onPress={open(APP_ROUTES.orgAffiliateInsights)}
        />
      </View>
    </ReferCard>
  );
}

const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  greeting: { fontWeight: '600' },
  block: { paddingVertical: 16, gap: 16 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, columnGap: 0 },
  line: { paddingVertical: 6 },
  code: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  codeText: { maxWidth: '100%', letterSpacing: 1 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  buttons: { flexDirection: 'row', gap: 8 },
});
