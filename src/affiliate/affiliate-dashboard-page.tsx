import { Alert, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { capitalize } from '@/core/formats/text';
import { useLocalAuth } from '@/core/session/auth-context';
import { Button } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import type { AffiliateDashboard } from '@/records/affiliate';
import { AffiliatePage } from './affiliate-page';
import { useAffiliateDashboard } from './queries';
import { ReferBarAction, ReferCard, ReferSectionHeader, StatTile } from './refer-kit';
import { copyOrShare, shareInvitation } from './sharing';

const amountOf = (value?: number | string | null) => Number(value) || 0;

/** Where an affiliate lands: what was earned, and what is needed to earn more. */
export function AffiliateDashboardPage() {
  const { hasOrganization } = useLocalAuth();
  const dashboard = useAffiliateDashboard();
  const { data } = dashboard;
  return (
    <AffiliatePage
      title="My Affiliate"
      // For everybody else this is a side road from their profile.
      hideBack={!hasOrganization}
      right={hasOrganization ? null : <SignOutAction />}
      queries={[dashboard]}
      emptyMessage="Unable to load dashboard."
    >
      {data ? (
        <>
          <Greeting {...data.profile} />
          <Earnings {...data.earnings} />
          <ReferSectionHeader title="Referral Code" />
          <ReferralCode {...data.profile} />
          <ReferSectionHeader title="Network snapshot" />
          <NetworkSnapshot {...data.stats} />
        </>
      ) : null}
    </AffiliatePage>
  );
}

/** Somebody without a business has no other page from which to leave. */
function SignOutAction() {
  const { logout } = useLocalAuth();
  const ask = () =>
    Alert.alert('Sign Out', 'Are you sure you want to sign out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Sign Out', style: 'destructive', onPress: () => void logout().catch(console.error) },
    ]);
  return <ReferBarAction icon="logout" label="Sign out" onPress={ask} />;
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
              <Text variant="headlineSmall" style={styles.bold}>
                {formatPrice(amount)}
              </Text>
            </View>
          ))}
        </View>
        <View>
          {lines.map(([label, amount]) => (
            <Text key={label} variant="bodyMedium" style={{ color: colors.textSecondary }}>
              {label} <Text style={styles.semiBold}>{formatPrice(amount)}</Text>
            </Text>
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
  semiBold: { fontWeight: '600' },
  greeting: { marginHorizontal: 16, marginBottom: 16, fontWeight: '600' },
  block: { paddingVertical: 16, gap: 16 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16 },
  // A long amount takes a line of its own.
  figure: { flexGrow: 1, minWidth: '50%', paddingRight: 16, gap: 2 },
  code: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
  codeText: { letterSpacing: 1 },
  buttons: { flexDirection: 'row', gap: 8 },
});
