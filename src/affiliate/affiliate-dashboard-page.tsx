/*
 * Greets the affiliate and sums up their earnings, referral code and network, with links to the
 * other pages of the area. A single dashboard query feeds it all: each section receives its own
 * part of the reply as props and deals with missing fields itself. Most figures can be pressed and
 * lead to the page that explains them, always through the small `open` helper.
 */
import { type Href, useIsFocused } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { capitalizeStr } from '@/core/formats/text';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/buttons/button';
import { MetricGrid } from '@/design/cards/metric-grid';
import type { GlyphName } from '@/design/pictures/glyph';
import { QuickActionsCard } from '@/home/quick-actions-card';
import { DataPage } from '@/pages/data-page';
import type { AffiliateDashboard } from '@/records/affiliate';
import { useAffiliateDashboard } from './queries';
import { DetailRow, formatRate, ReferCard, ReferSectionHeader, type StatTile } from './refer-kit';
import { copyAndTell, shareInvitation } from './sharing';

/**
 * The label is also the `key` of its action below, so no two entries may share one. The order here
 * is the order on the page, in rows of three.
 */
const ACTIONS: [label: string, icon: GlyphName, page: Href][] = [
  ['Share Link', 'share-variant-outline', APP_ROUTES.orgAffiliateShare],
  ['My Network', 'account-group-outline', APP_ROUTES.orgAffiliateNetwork],
  ['My Earnings', 'cash-multiple', APP_ROUTES.orgAffiliateEarnings],
  ['Achievements', 'medal-outline', APP_ROUTES.orgAffiliateAchievements],
  ['Referral Insights', 'chart-line', APP_ROUTES.orgAffiliateInsights],
  ['Campaign Rules', 'bullhorn-outline', APP_ROUTES.orgAffiliateCampaign],
  ['My Wallet', 'wallet-outline', APP_ROUTES.orgWallet],
];

/** `open(page)` is the `onPress` of a link to the page. */
const open = (page: Href) => () => goTo(page);

/** The first page of affiliates without a business. */
export function AffiliateDashboardPage() {
  const { hasOrganization } = useLocalAuth();
  // `useIsFocused` renders the page again whenever it gains or loses focus, so the query learns
  // whether the page is in front. Someone who comes back from the wallet can thus see new sums.
  return (
    <DataPage
      title="My Affiliate"
      header={{
        hideActions: true,
        // Members of a business come here from their profile.
        noBack: !hasOrganization,
        onBackPress: () => leavePage(APP_ROUTES.orgProfile),
        actions: [
          { icon: 'account-circle-outline', label: 'Open profile', onPress: open(APP_ROUTES.affiliateProfile) },
        ],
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
          <QuickActionsCard
            title=""
            columns={3}
            actions={ACTIONS.map(([title, icon, page]) => ({ key: title, title, icon, onPress: open(page) }))}
          />
        </>
      )}
    </DataPage>
  );
}

/**
 * An empty name is passed over like a missing one: with `display_name` "" and `first_name`
 * "Halima" the text is "Welcome, Halima". With neither, the word "there" takes the place of the
 * name.
 */
function Greeting({ display_name, first_name }: AffiliateDashboard['profile']) {
  const name = display_name || first_name || 'there';
  return (
    <Text variant="titleLarge" role="heading" style={styles.greeting}>
      {`Welcome, ${capitalizeStr(name)}`}
    </Text>
  );
}

function Earnings({ total, this_month, withdrawable, pending }: AffiliateDashboard['earnings']) {
  const { formatPrice } = useAppSettings();
  // The amounts may be numbers, texts or null. "1500.50" becomes 1500.5 and null becomes 0, while
  // a missing or unreadable amount becomes NaN, which `|| 0` turns into 0.
  const price = (amount?: number | string | null) => formatPrice(Number(amount) || 0);
  // The reply has no field for this sum that is used here, so it is worked out: a total of 20,000
  // with 5,500 withdrawable gives 14,500. It is rounded because subtracting fractions can leave a
  // remainder, as 0.3 - 0.1 gives 0.19999999999999998.
  const withdrawn = roundMoney((Number(total) || 0) - (Number(withdrawable) || 0));
  // Shared by both tiles and the "Pending" row, which all lead to the same page.
  const openEarnings = open(APP_ROUTES.orgAffiliateEarnings);
  const tiles: StatTile[] = [
    { label: 'Total Earnings', value: price(total), onPress: openEarnings },
    { label: 'This Month', value: price(this_month), onPress: openEarnings },
  ];
  return (
    <>
      <MetricGrid inPairs metrics={tiles} />
      <ReferCard>
        <DetailRow label="Total withdrawals" value={price(withdrawn)} onPress={open(APP_ROUTES.orgWalletWithdrawals)} />
        <DetailRow label="Withdrawable" value={price(withdrawable)} onPress={open(APP_ROUTES.orgWallet)} />
        <DetailRow last label="Pending" value={price(pending)} onPress={openEarnings} />
      </ReferCard>
    </>
  );
}

function ReferralCode(profile: AffiliateDashboard['profile']) {
  // `void` marks the result as dropped on purpose, since a press handler has nothing to wait for.
  // Copying takes the bare code, while sharing is given the whole profile.
  const copyCode = () => void copyAndTell(profile.code, 'Referral code copied.');
  const shareLink = () => void shareInvitation(profile);
  return (
    <ReferCard>
      <View style={styles.code}>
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

/**
 * The props are the `stats` of the reply, any of which may be missing.
 */
function NetworkSnapshot(stats: AffiliateDashboard['stats']) {
  const openNetwork = open(APP_ROUTES.orgAffiliateNetwork);
  // Two counts can come under either of two names, and the second is read only if the first is
  // null or missing. `??` keeps a real zero: `business_referrals` 0 beside `owner_affiliates` 3
  // shows 0. The conversion leads to the insights, the other tiles to the network.
  const tiles: StatTile[] = [
    {
      label: 'Business referrals',
      value: stats.business_referrals ?? stats.owner_affiliates ?? 0,
      onPress: openNetwork,
    },
    { label: 'Affiliate referrals', value: stats.affiliate_referrals ?? 0, onPress: openNetwork },
    { label: 'Network', value: stats.network_referrals ?? stats.referrers ?? 0, onPress: openNetwork },
    {
      label: 'Conversion',
      value: formatRate(stats.conversion_rate),
      onPress: open(APP_ROUTES.orgAffiliateInsights),
    },
  ];
  return <MetricGrid inPairs metrics={tiles} />;
}

/**
 * `flexWrap` lets the buttons move below a long code, and `maxWidth` keeps the code itself inside
 * the card.
 */
const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  greeting: { fontWeight: '600' },
  code: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
    paddingVertical: 16,
  },
  codeText: { maxWidth: '100%', letterSpacing: 1 },
  buttons: { flexDirection: 'row', gap: 8 },
});
