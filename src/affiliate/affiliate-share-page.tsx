import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { CodeImageGenerator } from '@/design/pictures/code-image';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import type { AffiliateDashboard } from '@/records/affiliate';
import { useAffiliateDashboard } from './queries';
import { REFER_HEADER, ReferCard, ReferSectionHeader } from './refer-kit';
import { absoluteReferralLink, copyAndTell, shareInvitation } from './sharing';

/** The user's code and link, to copy, send or scan. */
export function AffiliateSharePage() {
  return (
    <DataPage
      title="Share"
      header={REFER_HEADER}
      query={useAffiliateDashboard()}
      failed="Unable to load share details."
    >
      {({ profile }) => <Invitation profile={profile} />}
    </DataPage>
  );
}

function Invitation({ profile }: Pick<AffiliateDashboard, 'profile'>) {
  const { colors } = useTheme();
  // With large letters, the buttons stand below each other.
  const buttonWidth = { minWidth: 130 * useWindowDimensions().fontScale };
  const { code } = profile;
  const link = absoluteReferralLink(profile.referral_link);
  return (
    <>
      <ReferSectionHeader title="Referral code" />
      <ReferCard>
        <View style={styles.block}>
          <Text variant="headlineSmall" selectable style={styles.code}>
            {code}
          </Text>
          <AppButton mode="outlined" icon="content-copy" onPress={() => void copyAndTell(code, 'Code copied.')}>
            Copy code
          </AppButton>
        </View>
      </ReferCard>
      <ReferSectionHeader title="Referral link" />
      <ReferCard>
        <View style={styles.block}>
          <Text variant="bodyMedium" selectable>
            {link || '—'}
          </Text>
          <View style={styles.buttons}>
            <AppButton
              fullWidth
              style={buttonWidth}
              mode="outlined"
              icon="content-copy"
              disabled={!link}
              onPress={() => void copyAndTell(link, 'Link copied.')}
            >
              Copy link
            </AppButton>
            <AppButton
              fullWidth
              style={buttonWidth}
              mode="contained"
              icon="share-variant-outline"
              onPress={() => void shareInvitation(profile)}
            >
              Share
            </AppButton>
          </View>
        </View>
      </ReferCard>
      {link ? (
        <>
          <ReferSectionHeader title="QR code" />
          <ReferCard>
            <View style={[styles.block, styles.centred]}>
              {/* Dark on light in both themes, since many scanners read nothing else. */}
              <CodeImageGenerator value={link} size={180} backgroundColor="#ffffff" color="#000000" />
            </View>
          </ReferCard>
        </>
      ) : null}
      <ReferSectionHeader title="Marketing assets" />
      <ReferCard>
        <Text variant="bodyMedium" style={[styles.assets, { color: colors.onSurfaceVariant }]}>
          Flyers and social banners are coming soon.
        </Text>
      </ReferCard>
    </>
  );
}

const styles = StyleSheet.create({
  block: { paddingVertical: 16, gap: 12 },
  code: { fontWeight: '700', letterSpacing: 2 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  centred: { alignItems: 'center' },
  assets: { paddingVertical: 16, textAlign: 'center' },
});
