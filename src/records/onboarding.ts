import type { ReferralSource } from './affiliate';
import type { PostalAddress } from './person';
import type { UploadFile } from './upload';

/** All data of a new business, in one call. */
export interface OwnerCompletePayload {
  organization: {
    name?: string;
    slug?: string;
    brand_color?: string;
    country?: string;
    state?: string;
    city?: string;
    currency?: string;
    timezone?: string;
    referrer_code?: string;
    referral_source?: ReferralSource;
  };
  store: {
    name?: string;
    type?: string;
    phone1?: string;
    phone2?: string;
    about?: string;
    categories: string[];
    address: PostalAddress;
  };
  profile: { first_name: string; last_name: string; phone: string; display_name: string };
  organization_logo?: UploadFile;
  store_banner?: UploadFile;
}
