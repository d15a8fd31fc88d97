import { screen } from '@testing-library/react-native';
import { emitApiErrorAlert } from '@/core/alerts/alert-bridge';
import { clearCachedUser } from '@/core/session/cached-user';
import { openApp } from '@/testing/open-page';
import { multipart, signedIn } from '../../../dev-backend/testing';
import type { OwnerOnboardingDraft } from '../draft/onboarding-draft';
import { getOnboardingStore } from '../draft/onboarding-store';
import { buildOwnerCompletePayload } from './owner-payload';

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

// Good news stay for some seconds, in which a busy machine may still draw the shop beneath them.
const startTimer = globalThis.setTimeout;
globalThis.setTimeout = ((run: () => void, delay = 0) => startTimer(run, delay > 3000 ? 60_000 : delay)) as never;

/** The last page of the set-up, with every question answered. */
async function openReview() {
  const page = await openApp('/onboarding/owner/org-ready', { as: 'newcomer' });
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

test('a business is created once, though the app was closed meanwhile and the answers have changed', async () => {
  const page = await openReview();
  page.backend.setFaults([{ path: '/onboarding/owner/complete/', delayMs: 1500 }]);
  await page.press('Create My Business');
  // Nobody changes what is on its way.
  expect(screen.queryByRole('button', { name: 'Edit Organization' })).toBeNull();

  await page.restart();
  page.answer({ organization: { name: 'Zainab Fashion', slug: 'zainab-fashion' }, store: { name: 'Yaba' } });
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.own()).toEqual([{ name: 'Zainab Fashion', slug: 'zainab-fashion', stores: ['Yaba'] }]);
});

test('what was corrected on another phone after a lost answer stays, when nothing else was answered since', async () => {
  const page = await openReview();
  page.backend.setFaults([
    { path: '/onboarding/owner/complete/', drop: 'reply' },
    { method: 'GET', path: '/organizations/', drop: 'request' },
  ]);
  await page.press('Create My Business');
  await page.see(/^No answer came/);
  page.backend.setFaults([]);
  const store = page.backend.data.stores.find(({ name }) => name === 'Allen Avenue');
  Object.assign(store ?? {}, { name: 'Market Road' });
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.own()).toMatchObject([{ name: 'Zainab Textiles', stores: ['Market Road'] }]);
});

test.each(['zainab-textiles', 'zainab-fashion'])(
  'whoever has finished on another phone comes into the business that they made there, also with the handle %s',
  async (slug) => {
    const page = await openReview();
    const { organization, store, profile } = buildOwnerCompletePayload(ANSWERS);
    const body = { organization, store: { ...store, phone2: '', about: '' }, profile };
    const parts = Object.entries(body).map(([name, value]) => [name, JSON.stringify(value)]);
    await signedIn(page.backend, 'newcomer').call(
      'POST',
      '/onboarding/owner/complete/',
      multipart(Object.fromEntries(parts)),
    );
    page.answer({ organization: { slug }, store: { name: 'Yaba' } });
    await page.press('Create My Business');
    await page.see('Your organization is ready.');
    expect(page.own()).toMatchObject([{ name: 'Zainab Textiles', stores: ['Allen Avenue'] }]);
  },
);

test('whoever has joined a business on another phone still gets the one that they describe', async () => {
  const page = await openReview();
  const { organizations, roles, invitations } = page.backend.data;
  const acme = organizations.find(({ name }) => name === 'Acme Stores')?.id;
  const [other] = invitations.all();
  const employee = roles.find(({ organization, name }) => organization === acme && name === 'employee');
  const invitation = invitations.insert({
    ...(other as NonNullable<typeof other>),
    email: 'newcomer@acme.example',
    role: employee?.id ?? 0,
    status: 'pending',
    expires_at: new Date(Date.now() + 1e9).toISOString(),
  });
  const joined = await signedIn(page.backend, 'newcomer').call('POST', `/invitations/${invitation.id}/accept/`);
  expect(joined.status).toBe(200);
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.own()).toMatchObject([{ name: 'Acme Stores' }, { name: 'Zainab Textiles', stores: ['Allen Avenue'] }]);
  await page.see('Business Overview');
});

test('the first store of a business is opened once', async () => {
  const page = await openReview();
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  page.backend.data.stores.removeWhere(({ name }) => name === 'Allen Avenue');
  // The device can't have heard of it either.
  await clearCachedUser();

  await page.restart();
  page.answerAll();
  page.backend.setFaults([{ method: 'POST', path: '/stores/', delayMs: 1500 }]);
  await page.press('Create My Business');
  await page.restart();
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(page.own()).toMatchObject([{ name: 'Zainab Textiles', stores: ['Allen Avenue'] }]);
});

test.each([
  ['a taken handle', 'acme-stores', 'This slug is already in use.'],
  ['one that is too long', 'a1'.repeat(60), 'Handle (slug) can have at most 100 characters.'],
])('%s is refused on its own page too', async (_, slug, reason) => {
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

test('the good news do not stand under the title of older ones', async () => {
  const page = await openReview();
  emitApiErrorAlert({ message: 'That was before.', status: 500 });
  await page.see('Server error');
  await page.press('Create My Business');
  await page.see('Your organization is ready.');
  expect(screen.queryByText('Server error')).toBeNull();
});
