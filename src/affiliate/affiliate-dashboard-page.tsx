import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { capitalize } from '@/core/formats/text';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { Amount } from '@/design/amount';
import { Button } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import { ValueRow } from '@/design/value-row';
import { DataPage } from '@/pages/data-page';
import type { AffiliateDashboard } from '@/records/affiliate';
import { askToSignOut } from '@/settings/ask-to-sign-out';
import { useAffiliateDashboard } from './queries';
import { QuickAction, ReferCard, ReferSectionHeader, StatTile } from './refer-kit';
import { copyOrShare, shareInvitation } from './sharing';

const amountOf = (value?: number | string | null) => Number(value) || 0;

/** Where an affiliate lands: what was earned, and what is needed to earn more. */
export function AffiliateDashboardPage() {
  const router = useRouter();
  const { hasOrganization, logout } = useLocalAuth();
  // Somebody without a business has no other page from which to leave; for everybody else this is a side road.
  const signOut = { icon: 'logout', label: 'Sign out', onPress: () => void askToSignOut(logout) };
  return (
    <DataPage
      title="My Affiliate"
      header={{ hideActions: true, noBack: !hasOrganization, actions: [!hasOrganization && signOut] }}
      query={useAffiliateDashboard()}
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
            <QuickAction
              label="My Wallet"
              icon="wallet-outline"
              onPress={() => router.navigate(APP_ROUTES.orgWallet)}
            />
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
  const { colors } = useTheme();
  const { formatPrice } = useAppSettings();
  const figures = [
    ['Total Earnings', amountOf(total)],
    ['This Month', amountOf(this_month)],
  ] as const;
  const lines = [
    ['Total withdrawals', roundMoney(amountOf(total) - amountOf(withdrawable))],
    ['Withdrawable', amountOf(withdrawable)],
    ['Pending', amountOf(pending)],
  ] as const;
  return (
    <ReferCard>
      <View style={styles.block}>
        <View style={styles.tiles}>
          {figures.map(([label, amount]) => (
            <View key={label} style={styles.figure}>
              <Text variant="bodySmall" style={{ color: colors.textSecondary }}>
                {label}
              </Text>
              <Amount variant="headlineSmall" style={styles.bold}>
                {formatPrice(amount)}
              </Amount>
            </View>
          ))}
        </View>
        <View style={styles.lines}>
          {lines.map(([label, amount]) => (
            <ValueRow key={label} label={label} value={formatPrice(amount)} />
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
          <Button mode="outlined" size="sm" icon="content-copy" onPress={copyCode}>
            Copy
          </Button>
          <Button mode="contained" size="sm" icon="share-variant-outline" onPress={shareLink}>
            Share
          </Button>
        </View>
      </View>
    </ReferCard>
  );
}

function NetworkSnapshot(stats: AffiliateDashboard['stats']) {
  return (
    <ReferCard>
      <View style={[styles.block, styles.tiles]}>
        <StatTile label="Business referrals" value={stats.business_referrals ?? stats.owner_affiliates ?? 0} />
        <StatTile label="Affiliate referrals" value={stats.affiliate_referrals ?? 0} />
        <StatTile label="Network" value={stats.network_referrals ?? stats.referrers ?? 0} />
        <StatTile label="Conversion" value={`${stats.conversion_rate ?? 0}%`} />
      </View>
    </ReferCard>
  );
}

const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  greeting: { fontWeight: '600' },
  block: { paddingVertical: 16, gap: 16 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, columnGap: 0 },
  // A long amount takes a line of its own.
  figure: { flexGrow: 1, minWidth: '50%', paddingRight: 16, gap: 2 },
  lines: { gap: 4 },
  code: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  codeText: { maxWidth: '100%', letterSpacing: 1 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  buttons: { flexDirection: 'row', gap: 8 },
});
