import type { ReferralProfile } from '@/records/affiliate';
import type { AuthUser, SignupIntent } from '@/records/user';
import { APP_ROUTES } from './app-routes';

type User = AuthUser | null | undefined;

type Account = {
  hasOrganization: boolean;
  signupIntent: SignupIntent | null;
  user: User;
  isActivatedAffiliate?: boolean;
};

/** Only `is_referrable: false` marks an affiliate: backends may leave the field out. */
export const isActivatedAffiliate = (user: User, profile?: Partial<ReferralProfile> | null): boolean =>
  [profile?.is_referrable, user?.is_referrable, user?.referral_profile?.is_referrable].includes(false);

/** A user who only refers others: they have no business, and are not setting one up. */
export function isAffiliateOnlyAccount({ hasOrganization, signupIntent, user, ...known }: Account): boolean {
  if (hasOrganization || signupIntent === 'owner' || signupIntent === 'join') return false;
  return signupIntent === 'affiliate' || Boolean(known.isActivatedAffiliate) || isActivatedAffiliate(user);
}

/** Pages that belong to the user rather than to a business. */
const isUserLevelSurface = (path: string) => ['/affiliate', '/wallet', '/support'].some((area) => path.includes(area));

export const shouldRedirectAffiliateOnly = ({ pathname, ...account }: Account & { pathname: string }) =>
  isAffiliateOnlyAccount(account) && !isUserLevelSurface(pathname);

export const userLevelHomeHref = (account: Account) =>
  isAffiliateOnlyAccount(account) ? APP_ROUTES.orgAffiliate : APP_ROUTES.orgProfile;
