import type { AuthUser, SignupIntent } from '@/records/user';
import type { OnboardingDraft } from './draft/onboarding-draft';
import { resumeHref } from './resume';

type Case = [
  who: string,
  user: Partial<AuthUser>,
  signupIntent: SignupIntent | null,
  draft: OnboardingDraft,
  href: string | null,
];

const cases: Case[] = [
  ['an owner in the middle', { role: 'owner' }, null, { currentStep: 'org-slug' }, '/onboarding/owner/org-slug'],
  ['an owner with a step of another flow', { role: 'owner' }, null, { currentStep: 'affiliate' }, '/onboarding/owner'],
  ['a joiner without a draft', {}, 'join', {}, '/(app)/(root)/onboarding/membership/invitations'],
  ['a joiner who has finished', {}, 'join', { currentStep: 'done' }, '/'],
  ['an affiliate by choice', {}, 'affiliate', {}, '/org/affiliate'],
  ['an affiliate', { is_referrable: false }, null, { currentStep: 'org-slug' }, '/org/affiliate'],
  ['an affiliate who starts a business', { is_referrable: false }, 'owner', {}, '/onboarding/owner'],
  ['somebody on the way to the affiliates', {}, null, { signupIntent: 'affiliate' }, '/onboarding/affiliate'],
  ['somebody new', {}, null, {}, null],
];

test.each(cases)('%s continues on the right page', (_who, user, signupIntent, draft, href) => {
  const known = { id: 1, ...user } as AuthUser;
  expect(resumeHref({ user: known, signupIntent, needsStore: false, draft })).toBe(href);
});

test('a set-up that only lacks the store continues with the store', () => {
  const standing = { user: { id: 1, role: 'owner' }, signupIntent: null, needsStore: true };
  expect(resumeHref({ ...standing, draft: { currentStep: 'org-logo' } })).toBe('/onboarding/owner');
  expect(resumeHref({ ...standing, draft: { currentStep: 'store-type' } })).toBe('/onboarding/owner/store-type');
});
