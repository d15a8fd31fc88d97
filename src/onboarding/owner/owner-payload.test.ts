import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { buildOwnerCompletePayload, isOwnerDraftComplete } from './owner-payload';

const draft: OwnerOnboardingDraft = {
  organization: {
    name: 'Acme',
    slug: 'acme',
    country: 'NG',
    state: 'LA',
    city: 'ikeja',
    currency: 'NGN',
    timezone: 'Africa/Lagos',
    referrer_code: '',
    logo: { uri: 'file:///logo.jpg', name: 'logo.jpg' },
  },
  profile: { first_name: 'Ngozi', last_name: 'Eze', email: 'ngozi@example.com' },
  store: {
    name: 'Main',
    type: 'retail',
    phone1: '+2348031234567',
    phone2: '',
    is_primary: true,
    categories: ['groceries'],
    address: { country: 'NG', state: 'LA', city: 'ikeja', street: '1 Main', postal_code: '' },
  },
};

test('the request has all answers, and no fields that only the pages use', () => {
  const { logo, ...organization } = draft.organization ?? {};
  const { is_primary, ...store } = draft.store ?? {};
  expect(buildOwnerCompletePayload(draft)).toEqual({
    organization: { ...organization, referral_source: 'organic' },
    store: { ...store, about: undefined },
    profile: { first_name: 'Ngozi', last_name: 'Eze', phone: '', display_name: 'Ngozi Eze' },
    organization_logo: logo,
    store_banner: undefined,
  });
  const stored = { organization: { logo: 'https://example.com/logo.png', referrer_code: ' ab-12 ' } };
  expect(buildOwnerCompletePayload(stored)).toMatchObject({
    organization: { referrer_code: 'AB-12' },
    organization_logo: undefined,
    store: { categories: [], address: {} },
  });
});

test.each([
  ['organization', 'currency'],
  ['profile', 'last_name'],
  ['store', 'categories'],
  ['store', 'address'],
] as const)('without %s.%s nothing is created', (part, field) => {
  expect(isOwnerDraftComplete(draft)).toBe(true);
  expect(isOwnerDraftComplete({ ...draft, [part]: { ...draft[part], [field]: undefined } })).toBe(false);
});
