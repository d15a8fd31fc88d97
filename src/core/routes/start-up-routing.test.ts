/*
 * Tests the way from a user record to the first page, and the small rules around it:
 * notifications, addresses and the profile of a new member. The widest test runs through
 * combinations of user fields and checks the first page against the area rules, while the tables
 * pin single cases to exact pages. Most of it calls plain functions with made-up records, so no
 * app has to be opened.
 */
import type { Href } from 'expo-router';
import type { AuthUser, SignupIntent } from '@/records/user';
import { isAffiliateOnlyAccount, shouldRedirectAffiliateOnly } from './affiliate-accounts';
import { APP_ROUTES, routeHref } from './app-routes';
import { buildJoinerProfilePayload } from './joiner-profile';
import { isPermissionSafeNotificationRoute } from './notification-href';
import { allowedAreas, isDeferredRoute, isJoinerSetupRoute } from './route-rules';
import { resolveAuthOnboarding, resolvePostAuthHref } from './start-up-routing';

/**
 * A page with parameters is an object, and its path is in `pathname`.
 */
const pathOf = (href: Href) => (typeof href === 'string' ? href : href.pathname);

/** Whether the user may enter this page and no guard redirects them. */
function isOpen(href: Href, session: ReturnType<typeof resolveAuthOnboarding>): boolean {
  const path = pathOf(href);
  const areas = allowedAreas(session);
  // A path with "/onboarding" is measured against the onboarding, any other path against the
  // workspace. Deferred pages are closed to everyone.
  if (isDeferredRoute(path) || !(path.includes('/onboarding') ? areas.onboarding : areas.workspace)) return false;
  // The onboarding area is open to blocked users, but here only its membership pages count.
  if (session.onboardingState === 'blocked') return path.includes('/onboarding/membership');
  // Until the profile is confirmed, only the set-up pages of a joiner are open.
  return !session.joinerOnboardingRequired || isJoinerSetupRoute(path);
}

/**
 * Yields 5 roles × 4 intents × 4 statuses × 2 store lists × 2 × 2 flags = 640 cases. A new field
 * that `stageOf` reads needs a loop here, or its cases go untested.
 */
function* everyone() {
  const store = { id: 1, name: 'Main' };
  for (const role of [undefined, 'owner', 'partner', 'admin', 'employee'])
    for (const signupIntent of [null, 'owner', 'join', 'affiliate'] as (SignupIntent | null)[])
      for (const membership_status of [undefined, 'active', 'suspended', 'inactive'])
        for (const stores of [[], [store]])
          for (const member_onboarding_required of [false, true])
            for (const is_referrable of [undefined, false]) {
              // Without a status there is no business at all, so `current_org` is undefined and
              // the store list has no effect.
              const current_org = membership_status && { id: 1, name: 'Acme', membership_status, stores };
              const user = { id: 1, role, current_org, member_onboarding_required, is_referrable };
              yield { user: user as AuthUser, signupIntent };
            }
}

test('each user starts on a page that they may open', () => {
  // Failures are collected, so one run lists every user who would land on a closed page, with
  // their state.
  const closed: unknown[] = [];
  for (const { user, signupIntent } of everyone()) {
    const onboarding = resolveAuthOnboarding({ isLoggedIn: true, user, signupIntent });
    const session = { isLoggedIn: true, guestOnboardingCompleted: true, user, signupIntent, ...onboarding };
    const href = resolvePostAuthHref(session);
    const account = { hasOrganization: onboarding.hasOrganization, signupIntent, user };
    // A page can be in an open area and still send affiliates away, so this is checked apart from
    // `isOpen`.
    const isSentAway =
      pathOf(href).includes('/org') && shouldRedirectAffiliateOnly({ pathname: pathOf(href), ...account });
    if (!isOpen(href, onboarding) || isSentAway)
      closed.push({ user, signupIntent, href, state: onboarding.onboardingState });
  }
  expect(closed).toEqual([]);
});

// The former member shows the order of the checks in `stageOf`: "inactive" would block, but the
// intent "affiliate" lifts that. The ended membership doesn't count as work, so the stage is
// "affiliate".
test.each([
  ['a guest who has seen the slides', { isLoggedIn: false }, null, APP_ROUTES.signIn],
  ['a new user', {}, null, APP_ROUTES.onboardingPath],
  ['a new owner', {}, 'owner', APP_ROUTES.ownerOnboarding],
  ['an owner without a store', { role: 'owner', current_org: { id: 1, stores: [] } }, null, APP_ROUTES.ownerOnboarding],
  ['a former partner who wants a business', { role: 'partner' }, 'owner', APP_ROUTES.ownerOnboarding],
  ['an employee', { role: 'employee', current_org: { id: 1 } }, null, APP_ROUTES.workspaceHome],
  ['an affiliate', { is_referrable: false }, null, APP_ROUTES.orgAffiliate],
  [
    'a former member who refers others',
    { current_org: { membership_status: 'inactive' } },
    'affiliate',
    APP_ROUTES.orgAffiliate,
  ],
] as const)('%s lands where they belong', (_who, given, signupIntent, href) => {
  // `isLoggedIn` describes the session, so it is taken out before the rest becomes the user
  // record.
  const { isLoggedIn = true, ...fields } = given as { isLoggedIn?: boolean };
  const user = { id: 1, ...fields } as AuthUser;
  const onboarding = resolveAuthOnboarding({ isLoggedIn, user, signupIntent });
  expect(resolvePostAuthHref({ isLoggedIn, guestOnboardingCompleted: true, user, signupIntent, ...onboarding })).toBe(
    href,
  );
});

test('an affiliate who starts a business is no longer only an affiliate', () => {
  const user = { id: 1, is_referrable: false } as AuthUser;
  // Same user both times: only the chosen intent makes the difference.
  expect(isAffiliateOnlyAccount({ hasOrganization: false, signupIntent: null, user })).toBe(true);
  expect(isAffiliateOnlyAccount({ hasOrganization: false, signupIntent: 'owner', user })).toBe(false);
});

// Spaces around a route are ignored, but the leading slash is required. "://" is refused anywhere
// in the text, even in a parameter of an inside page.
test.each([
  ['/org/history/sales/[saleId]', true],
  [' /(app)/(root)/org ', true],
  ['org/cart', false],
  ['/org/x?to=https://evil.test', false],
  ['/employee/jobs', false],
  ['/sign-in', false],
  [7, false],
])('a notification may open %p: %p', (route, allowed) => {
  expect(isPermissionSafeNotificationRoute(route)).toBe(allowed);
});

// If no parameter is left, the result is the bare path and not an object. The values that stay
// become text.
test('an address leaves out parameters without a value, but keeps zero and false', () => {
  expect(routeHref('/welcome', { a: '', b: null, c: undefined })).toBe('/welcome');
  expect(routeHref('/welcome', { a: 0, b: false, c: '' })).toEqual({
    pathname: '/welcome',
    params: { a: '0', b: 'false' },
  });
});

// The type check does the testing here: an expected error that doesn't occur is an error itself.
// The calls still run, so they must not throw.
test('TypeScript checks the names of pages and their parameters', () => {
  // @ts-expect-error: there is no such page.
  routeHref('/org/custmers');
  // @ts-expect-error: the parameter has another name.
  routeHref('/org/customers/[customerId]', { id: 5 });
  // @ts-expect-error: the parameter is missing.
  routeHref('/org/customers/[customerId]');
  expect(routeHref('/org/customers/[customerId]', { customerId: 5 })).toHaveProperty('params', { customerId: '5' });
});

// The fallback takes the trimmed first name, and missing fields become empty text or false.
test('a new member without a display name shows the first name', () => {
  expect(buildJoinerProfilePayload({ first_name: ' Ada ', display_name: '' })).toEqual({
    action: 'confirm_profile',
    first_name: 'Ada',
    last_name: '',
    phone: '',
    display_name: 'Ada',
    passcode_configured: false,
  });
});
