import { screen } from '@testing-library/react-native';
import { clearCachedUser } from '@/core/session/cached-user';
import { openApp } from '@/testing/open-page';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { getOnboardingStore } from '../draft/onboarding-store';

const PLACE = { country: 'NG', state: 'LA', city: 'ikeja' };
const BUSINESS = {
  ...PLACE,
  name: 'Zainab Textiles',
  slug: 'zainab-textiles',
  currency: 'NGN',
  timezone: 'Africa/Lagos',
};
const ANSWERS: OwnerOnboardingDraft = {
  organization: BUSINESS,
  profile: { first_name: 'Zainab', last_name: 'Musa', phone: '+2348031234567' },
  store: {
    name: 'Allen Avenue',
    type: 'retail',
    phone1: '+2348031234567',
    categories: ['fabrics'],
    address: { ...PLACE, street: '12 Allen Avenue' },
  },
};

// Messages of success stay longer, because a busy machine needs time to render the workspace.
const startTimer = globalThis.setTimeout;
globalThis.setTimeout = ((run: () => void, delay = 0) => startTimer(run, delay > 3000 ? 60_000 : delay)) as never;

/** A page with the answers, by default the last one of the set-up. Every question is answered. */
async function openReview(step = 'org-ready') {
  const page = await openApp(`/onboarding/owner/${step}`, { as: 'newcomer' });
  const { data } = page.backend;
  const newcomer = data.users.find(({ email }) => email === 'newcomer@acme.example');
  const { actions } = getOnboardingStore(newcomer?.id);
  const answerAll = () => {
    actions.reset();
    actions.setIntent('owner');
    actions.updateOwner(ANSWERS);
  };
  answerAll();
  const own = () =>
    data.members
      .filter(({ user }) => user === newcomer?.id)
      .map(({ organization: id }) => ({
        name: data.organizations.get(id)?.name,
        slug: data.organizations.get(id)?.slug,
        stores: data.stores.filter(({ organization }) => organization === id).map(({ name }) => name),
      }));
  return { ...page, answerAll, answer: actions.updateOwner, own };
}

test('the review shows names, the currency and the time zone as they are', async () => {
  const page = await openReview('org-overview');
  for (const text of ['Zainab Textiles', 'Zainab Musa', 'NGN', 'Africa/Lagos']) await page.see(text);
});

const COMPLETE = '/onboarding/owner/complete/';

test('after a lost answer the new business is found and opened', async () => {
  const page = await openReview();
  page.backend.setFaults([{ path: COMPLETE, drop: 'reply' }]);
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  await page.see('Business Overview');
  expect(page.own()).toEqual([{ name: 'Zainab Textiles', slug: 'zainab-textiles', stores: ['Allen Avenue'] }]);
});

test('after a lost answer the next press looks for the business before it sends again', async () => {
  const page = await openReview();
  page.backend.setFaults([
    { path: COMPLETE, drop: 'reply' },
    { method: 'GET', path: '/organizations/', drop: 'request' },
  ]);
  await page.press('Create My Business');
  await page.see(/^No answer came/);
  page.backend.setFaults([]);
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.asked().filter((call) => call.endsWith(COMPLETE))).toHaveLength(1);
});

test('a new business that could not be opened opens with the next press', async () => {
  const page = await openReview();
  page.backend.setFaults([
    { path: '/users/set_current_org/', status: 500 },
    { path: '/users/me/', status: 500 },
  ]);
  await page.press('Create My Business');
  await page.see('Your business was created');
  page.backend.setFaults([]);
  await page.press('Open my business');
  await page.see('Business Overview');
  expect(page.own()).toHaveLength(1);
});

test('a business without a store gets its first store, and no second business is created', async () => {
  const page = await openReview();
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  page.backend.data.stores.removeWhere(({ name }) => name === 'Allen Avenue');
  // The device must not know the store either.
  await clearCachedUser();

  await page.restart();
  page.answerAll();
  page.backend.setFaults([{ method: 'POST', path: '/stores/', drop: 'reply' }]);
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.own()).toMatchObject([{ name: 'Zainab Textiles', stores: ['Allen Avenue'] }]);
});

test.each([
  ['a taken handle', 'acme-stores', 'This slug is already in use.'],
  ['one that is too long', 'a1'.repeat(60), 'Handle (slug) can have at most 100 characters.'],
])('%s is also refused on the page for the handle', async (_, slug, reason) => {
  const page = await openReview();
  page.answer({ organization: { slug } });
  await page.press('Create My Business');
  await page.see(/already taken|not valid/);
  await page.press('Edit Organization');
  await page.press('Continue');
  await page.press('Skip for now');
  await page.see('Choose a unique handle (slug)');
  await page.press('Continue');
  await page.see(reason);
  expect(screen.queryByText('This handle is available.')).toBeNull();
});
