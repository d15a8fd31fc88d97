import { referralPayloadForOrgCreate } from '@/affiliate/referral-codes';
import { isLocalUpload } from '@/core/formats/form-data';
import type { OwnerCompletePayload } from '@/records/onboarding';
import type { MediaValue } from '@/records/upload';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';

const pickedFile = (media?: MediaValue | null) => (isLocalUpload(media) ? media : undefined);

/** The body of the call that creates the business, its owner's profile and its first store. */
export function buildOwnerCompletePayload(draft?: OwnerOnboardingDraft | null): OwnerCompletePayload {
  const { organization = {}, store = {}, profile = {} } = draft ?? {};
  const { logo, ...identity } = organization;
  const { name, type, phone1, phone2, about, categories = [], address = {} } = store;
  const { first_name = '', last_name = '', phone = '' } = profile;
  const display_name = profile.display_name || `${first_name} ${last_name}`.trim();
  return {
    organization: {
      ...identity,
      ...referralPayloadForOrgCreate(organization.referrer_code, organization.referral_source),
    },
    store: { name, type, phone1, phone2, about, categories, address },
    profile: { first_name, last_name, phone, display_name },
    organization_logo: pickedFile(logo),
    store_banner: pickedFile(store.banner),
  };
}

const isFilled = (record: object = {}, fields: string[]) =>
  fields.every((field) => {
    const value = (record as Record<string, unknown>)[field];
    return Array.isArray(value) ? value.length > 0 : Boolean(value);
  });

export const isStoreComplete = ({ store }: OwnerOnboardingDraft) =>
  isFilled(store, ['name', 'type', 'phone1', 'categories']) &&
  isFilled(store?.address, ['country', 'state', 'city', 'street']);

export const isOwnerDraftComplete = (draft: OwnerOnboardingDraft) =>
  isFilled(draft.organization, ['name', 'slug', 'country', 'state', 'city', 'currency', 'timezone']) &&
  isFilled(draft.profile, ['first_name', 'last_name']) &&
  isStoreComplete(draft);
