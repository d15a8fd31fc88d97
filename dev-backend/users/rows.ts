/*
 * Describes a stored user and adds it to the shared data types, for the collection and for paths
 * that name an account.
 */
import type { PostalAddress } from '@/records/person';
import type { SignupIntent } from '@/records/user';
import type { Collection } from '../core/collection';

export interface UserRow {
  id: number;
  email: string;
  first_name: string;
  last_name: string;
  display_name: string;
  phone: string;
  /**
   * A file path such as "photos/owner.png", or null without a photo.
   */
  photo: string | null;
  date_joined: string;
  address: PostalAddress;
  onboarding_intent: SignupIntent | null;
  /** Where the user works now. */
  organization: number | null;
  /**
   * Null if no store is chosen. It is saved together with the organization, since a store means
   * nothing without it.
   */
  store: number | null;
}

declare module '../core/data' {
  interface Collections {
    users: Collection<UserRow>;
  }
  interface PathRows {
    account: UserRow;
  }
}
