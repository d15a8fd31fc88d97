import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { aliasDate } from '@/core/formats/dates';
import { fullNameOf } from '@/core/formats/people';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useLocalAuth } from '@/core/session/auth-context';
import { getCountryLabel } from '@/core/tables/countries';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { AppScrollScreen } from '@/design/page/screen';
import { IonGlyph, type IonGlyphName } from '@/design/pictures/glyph';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip2 } from '@/design/texts/chip';
import { useTheme } from '@/design/theme/use-theme';
import { askToJoin, askToManageBusiness } from '@/onboarding/ask-to-set-up';
import { useEditor } from '@/pages/form-sheet';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { ReferralProfile } from '@/records/affiliate';
import type { AuthUser } from '@/records/user';
import { useAskToSignOut } from '@/settings/ask-to-sign-out';
import { useAffiliateProfile } from '../queries';
import { REFER_HEADER } from '../refer-kit';
import { absoluteReferralLink, shareReferralDetails } from '../sharing';
import { EditProfile } from './edit-profile';

const countryOf = ({ address }: AuthUser) => getCountryLabel(address?.country ?? '') ?? address?.country;

/** The affiliate's details and referral code, the ways into a business, and signing out. */
export function AffiliateProfile() {
  const { user, refetchUser } = useLocalAuth();
  const profile = useAffiliateProfile();
  const { open, close, visible, opening } = useEditor();
  const { refreshing, onRefresh } = refreshOf([profile]);
  if (!user) return <Page title="Affiliate Profile" header={REFER_HEADER} />;

  const refresh = {
    refreshing,
    onRefresh: () => {
      onRefresh();
      void refetchUser().catch(() => undefined);
    },
  };
  return (
    <Page title="Affiliate Profile" header={REFER_HEADER} refresh={refresh}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <Hero user={user} />
        <Note />
        <ListSection title="Profile information" actionLabel="Edit" onAction={open}>
          <ProfileRow icon="person-outline" label="Full name" value={fullNameOf(user)} />
          <ProfileRow icon="sparkles-outline" label="Display name" value={user.display_name} />
          <ProfileRow icon="mail-outline" label="Email address" value={user.email} />
          <ProfileRow icon="call-outline" label="Phone number" value={user.phone} />
          <ProfileRow last icon="location-outline" label="Country" value={countryOf(user)} />
        </ListSection>
        <ListSection title="Referral">
          {profile.data ? (
            <Referral {...profile.data} />
          ) : (
            <InsteadOfPart query={profile} failed="Your referral details could not be loaded." />
          )}
        </ListSection>
        <Account />
      </AppScrollScreen>
      <EditProfile key={opening} user={user} visible={visible} onClose={close} />
    </Page>
  );
}

function Hero({ user }: { user: AuthUser }) {
  const { colors } = useTheme();
  const name = fullNameOf(user) || user.display_name || 'Kelvaro Affiliate';
  return (
    <AppSurface elevated style={styles.hero}>
      <KvrImage purpose="avatar" source={user.photo} fallbackLabel={name} alt={name} />
      <View style={styles.names}>
        <Text variant="titleMedium">{name}</Text>
        <Chip2 size="xs" label="Affiliate Member" themeColor="primaryContainer" />
        {user.date_joined ? (
          <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
            {`Member since ${aliasDate(user.date_joined)}`}
          </Text>
        ) : null}
      </View>
    </AppSurface>
  );
}

function Note() {
  const { colors } = useTheme();
  return (
    <View style={styles.note}>
      <IonGlyph name="shield-checkmark-outline" size={20} color={colors.primary} />
      <Text variant="bodySmall" style={styles.noteText}>
        Keep your profile accurate so Kelvaro can identify you correctly across referrals, earnings and payouts.
      </Text>
    </View>
  );
}

interface ProfileRowProps {
  icon: IonGlyphName;
  label: string;
  value?: string | null;
  last?: boolean;
}

function ProfileRow({ icon, label, value, last }: ProfileRowProps) {
  const { colors } = useTheme();
  return (
    <ListRow
      icon={icon}
      titleComponent={
        <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
          {label}
        </Text>
      }
      descriptionComponent={<Text variant="bodyLarge">{value?.trim() || 'Not provided'}</Text>}
      last={last}
    />
  );
}

function Referral(profile: ReferralProfile) {
  const { code, created_at, is_active, has_referrer, sponsor } = profile;
  const referrer = has_referrer ? sponsor?.display_name || sponsor?.code : 'Not connected';
  return (
    <>
      <ProfileRow icon="pricetag-outline" label="Referral code" value={code} />
      <ProfileRow icon="link-outline" label="Referral link" value={absoluteReferralLink(profile.referral_link)} />
      <ProfileRow icon="calendar-outline" label="Date joined" value={created_at && aliasDate(created_at)} />
      <ProfileRow icon="pulse-outline" label="Network status" value={is_active === false ? 'Inactive' : 'Active'} />
      <ProfileRow last icon="people-outline" label="Referred by" value={referrer} />
      <View style={styles.share}>
        <AppButton mode="outlined" icon="share-variant-outline" onPress={() => void shareReferralDetails(profile)}>
          Share referral details
        </AppButton>
      </View>
    </>
  );
}

/** Only users without a business can set one up or join one here. */
function Account() {
  const session = useLocalAuth();
  const askToSignOut = useAskToSignOut();
  return (
    <ListSection title="Account">
      {session.hasOrganization ? null : (
        <>
          <ListRow
            icon="business-outline"
            title="Manage your own business"
            description="Bring in your business and start managing with Kelvaro"
            onPress={() => void askToManageBusiness(session)}
          />
          <ListRow
            icon="people-outline"
            title="Join a business"
            description="Are you invited? Join a business and start working with your team"
            onPress={() => void askToJoin(session)}
          />
        </>
      )}
      <ListRow
        icon="help-buoy-outline"
        title="Support"
        description="Contact support or submit a ticket"
        onPress={() => goTo(APP_ROUTES.orgSupport)}
      />
      <ListRow
        last
        error
        icon="log-out-outline"
        title="Logout"
        description="Sign out from your account"
        onPress={() => void askToSignOut()}
      />
    </ListSection>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  names: { flex: 1, alignItems: 'flex-start', gap: 4 },
  note: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  noteText: { flex: 1 },
  share: { paddingBottom: 16 },
});
