import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { getCategoryLabel } from '@/core/formats/text';
import { useLocalAuth } from '@/core/session/auth-context';
import { getCountryLabel } from '@/core/tables/countries';
import { getStateLabel } from '@/core/tables/nigeria-states';
import { KvrImage } from '@/design/pictures/kvr-image';
import { StateView } from '@/design/states/state-view';
import { Chip2 } from '@/design/texts/chip';
import type { PlatformCategoryGroup } from '@/records/store';
import { usePlatformCategories } from '@/stores/queries';
import { type OwnerOnboardingDraft, STORE_TYPE_OPTIONS } from '../draft/onboarding-draft';
import { FinalStepPicture } from '../pictures/final-step';
import { MainButton, SetupPage } from '../setup-page';
import { isOwnerDraftComplete, isStoreComplete } from './owner-payload';
import { plainValue, ReviewRow, ReviewSection, reviewCity, reviewHandle, reviewValue } from './review';
import { useBusinessCreation } from './use-business-creation';
import { useOwnerStep } from './use-owner-step';

function referralText({ referrer_code, referral_source }: NonNullable<OwnerOnboardingDraft['organization']>) {
  if (referrer_code) return `Referred by code ${referrer_code}`;
  if (referral_source === 'advertisement') return 'Advertisement';
  return referral_source === 'organic' ? 'Not referred' : plainValue(referral_source);
}

function categoryLabel(tree: PlatformCategoryGroup[], category: string) {
  const known = tree.flatMap(({ title, value, data }) => [{ label: title, value }, ...data]);
  const label = known.find(({ value }) => String(value) === String(category))?.label;
  return label ?? (getCategoryLabel(String(category)) || String(category));
}

function StoreReview({ store }: { store: NonNullable<OwnerOnboardingDraft['store']> }) {
  const { data: tree = [] } = usePlatformCategories();
  const { categories = [], address = {} } = store;
  return (
    <ReviewSection title="First Store" editStep="store-name">
      <ReviewRow label="Store name">{plainValue(store.name)}</ReviewRow>
      <ReviewRow label="Store type">
        {plainValue(STORE_TYPE_OPTIONS.find(({ value }) => value === store.type)?.label)}
      </ReviewRow>
      <ReviewRow label="Product categories">
        {categories.length ? (
          <View style={styles.chips}>
            {categories.map((category) => (
              <Chip2 key={category} variant="outlined" size="sm" label={categoryLabel(tree, category)} />
            ))}
          </View>
        ) : (
          '-'
        )}
      </ReviewRow>
      <ReviewRow label="Contact line 1">{plainValue(store.phone1)}</ReviewRow>
      <ReviewRow label="Street address">{plainValue(address.street)}</ReviewRow>
      <ReviewRow label="City">{reviewCity(address.city)}</ReviewRow>
    </ReviewSection>
  );
}

/** The last step: shows all answers and creates the business. */
export function OrgReadyPage() {
  const { user, needsStore } = useLocalAuth();
  const { organization, profile, store } = useOwnerStep('org-ready');
  const { finish, isFinishing, isCreated } = useBusinessCreation();

  if (isCreated) {
    return (
      <SetupPage
        title="Ready"
        noBack
        footer={<MainButton label="Open my business" loading={isFinishing} onPress={finish} />}
      >
        <StateView
          illustration={<FinalStepPicture width={150} height={125} />}
          title="Your business was created"
          description="It could not be opened yet. Check your connection and try again."
        />
      </SetupPage>
    );
  }

  const isComplete = needsStore ? isStoreComplete({ store }) : isOwnerDraftComplete({ organization, profile, store });

  return (
    <SetupPage
      title="Ready"
      picture={<FinalStepPicture width={150} height={125} />}
      heading="Review your business setup"
      intro="Nothing is created until you confirm. You can still edit any section below."
      footer={
        <>
          {isComplete ? null : (
            <Text variant="bodySmall" role="status" style={styles.missing}>
              Some details are missing. Edit the rows that show a dash.
            </Text>
          )}
          <MainButton label="Create My Business" loading={isFinishing} disabled={!isComplete} onPress={finish} />
        </>
      }
    >
      {needsStore ? null : (
        <>
          <ReviewSection title="Organization" editStep="org-name">
            <ReviewRow label="Organization name">{reviewValue(organization.name)}</ReviewRow>
            <ReviewRow label="Handle">{reviewHandle(organization.slug)}</ReviewRow>
            <ReviewRow label="Logo">
              {organization.logo ? <KvrImage purpose="logo" source={organization.logo} alt="Logo" /> : '-'}
            </ReviewRow>
            <ReviewRow label="Country">{reviewValue(getCountryLabel(organization.country))}</ReviewRow>
            <ReviewRow label="State">{reviewValue(getStateLabel(organization.state))}</ReviewRow>
            <ReviewRow label="City">{reviewCity(organization.city)}</ReviewRow>
          </ReviewSection>
          <ReviewSection title="Owner" editStep="owner-profile">
            <ReviewRow label="Full name">
              {reviewValue(`${profile.first_name ?? ''} ${profile.last_name ?? ''}`)}
            </ReviewRow>
            <ReviewRow label="Email">{plainValue(profile.email || user?.email)}</ReviewRow>
            <ReviewRow label="Phone">{plainValue(profile.phone)}</ReviewRow>
          </ReviewSection>
        </>
      )}
      <StoreReview store={store} />
      {needsStore ? null : (
        <ReviewSection title="Referral" editStep="owner">
          <ReviewRow label="Referral">{referralText(organization)}</ReviewRow>
        </ReviewSection>
      )}
    </SetupPage>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  missing: { textAlign: 'center' },
});
