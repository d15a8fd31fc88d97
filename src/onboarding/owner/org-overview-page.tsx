import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useLocalAuth } from '@/core/session/auth-context';
import { getColorValue } from '@/core/tables/colors';
import { getCountryLabel } from '@/core/tables/countries';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { KvrImage } from '@/design/pictures/kvr-image';
import { useTheme } from '@/design/theme/use-theme';
import type { MediaValue } from '@/records/upload';
import { OrgOverviewPicture } from '../pictures/org-overview';
import { ContinueButton, SetupPage } from '../setup-page';
import { plainValue, ReviewRow, ReviewSection, reviewCity, reviewHandle, reviewValue } from './review';
import { useOwnerStep } from './use-owner-step';

function Logo({ logo }: { logo?: MediaValue | null }) {
  if (!logo) return <Text variant="titleSmall">No logo added</Text>;
  const name = typeof logo === 'string' ? logo.split('/').pop() : logo.name;
  return (
    <>
      <KvrImage source={logo} style={styles.logo} alt="Logo" />
      <Text variant="titleSmall">{name || 'Logo added'}</Text>
    </>
  );
}

/** Shows the answers about the organization, before the steps about its first store. */
export function OrgOverviewPage() {
  const { colors } = useTheme();
  const { user } = useLocalAuth();
  const { organization, profile, goOn } = useOwnerStep('org-overview');
  const { brand_color, country, state } = organization;

  return (
    <SetupPage
      title="Overview"
      picture={<OrgOverviewPicture width={100} height={90} />}
      heading="Review your organization setup"
      intro="Confirm the details below before moving to store setup. Your business is not created yet."
      footer={<ContinueButton label="Continue to Store Setup" onPress={() => goOn(undefined, { replace: true })} />}
    >
      <ReviewSection title="Organization Identity" editStep="org-name">
        <ReviewRow label="Organization name">{reviewValue(organization.name)}</ReviewRow>
        <ReviewRow label="Handle">{reviewHandle(organization.slug)}</ReviewRow>
      </ReviewSection>
      <ReviewSection title="Branding" editStep="org-logo">
        <ReviewRow label="Logo">
          <Logo logo={organization.logo} />
        </ReviewRow>
        <ReviewRow label="Brand color">
          <View style={styles.color}>
            <View style={[styles.dot, { backgroundColor: getColorValue(brand_color) ?? colors.primary }]} />
            <Text variant="titleSmall">{reviewValue(brand_color)}</Text>
          </View>
        </ReviewRow>
      </ReviewSection>
      <ReviewSection title="Main Location" editStep="org-location">
        <ReviewRow label="Country">{reviewValue(getCountryLabel(country))}</ReviewRow>
        <ReviewRow label="State">{reviewValue(getStateLabel(state))}</ReviewRow>
        <ReviewRow label="City">{reviewCity(organization.city)}</ReviewRow>
        <ReviewRow label="Currency">{plainValue(organization.currency)}</ReviewRow>
        <ReviewRow label="Timezone">{plainValue(organization.timezone)}</ReviewRow>
      </ReviewSection>
      <ReviewSection title="Owner Profile" editStep="owner-profile">
        <ReviewRow label="Full name">{reviewValue(`${profile.first_name ?? ''} ${profile.last_name ?? ''}`)}</ReviewRow>
        <ReviewRow label="First name">{reviewValue(profile.first_name)}</ReviewRow>
        <ReviewRow label="Last name">{reviewValue(profile.last_name)}</ReviewRow>
        <ReviewRow label="Email">{reviewValue(profile.email || user?.email)}</ReviewRow>
        <ReviewRow label="Phone">{plainValue(profile.phone)}</ReviewRow>
      </ReviewSection>
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  logo: { width: 56, height: 56, borderRadius: 8 },
  color: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  dot: { width: 16, height: 16, borderRadius: 8 },
});
