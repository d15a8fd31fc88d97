/*
 * Creates a user together with their referral profile, so that no caller has to remember the
 * second row.
 */
import type { Data } from '../core/data';
import { fullName } from './person';
import type { UserRow } from './rows';

type NewUser = Pick<UserRow, 'email' | 'first_name' | 'last_name' | 'date_joined'> & Partial<Omit<UserRow, 'id'>>;

/** Adds a user, with the referral code that every user has. */
export function createUser(data: Data, values: NewUser): UserRow {
  // The given values are spread last and so replace the defaults, display name included.
  const user = data.users.insert({
    display_name: fullName(values),
    phone: '',
    photo: null,
    address: {},
    onboarding_intent: null,
    organization: null,
    store: null,
    ...values,
  });
  // Letters outside A to Z are dropped after upper-casing: "Zoé" with id 7 gives ZO7. The fallback
  // serves names with no such letters, and the id keeps codes apart.
  const stem = user.first_name.toUpperCase().replaceAll(/[^A-Z]/g, '') || 'KVR';
  data.referralProfiles.insert({
    user: user.id,
    code: `${stem}${user.id}`,
    sponsor: null,
    source: 'organic',
    activated_at: null,
    is_active: true,
    created_at: user.date_joined,
  });
  return user;
}
