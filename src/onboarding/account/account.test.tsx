import { openApp } from '@/testing/open-page';
import { getOnboardingStore } from '../draft/onboarding-store';
import { buildOwnerCompletePayload } from '../owner/owner-payload';

test('a name corrected in the middle of a set-up is the one that the business is created with', async () => {
  const page = await openApp('/onboarding/owner/owner-profile', { as: 'newcomer' });
  const newcomer = page.backend.data.users.find(({ email }) => email === 'newcomer@acme.example');
  const { actions, store } = getOnboardingStore(newcomer?.id);
  actions.setIntent('owner');
  actions.updateOwner({ profile: { first_name: 'Zainab', last_name: 'Musa', phone: '08031234567' } });

  await page.press('Onboarding options');
  await page.press('Account & Profile');
  await page.see('Update your name, photo, or phone. This does not finish onboarding.');
  await page.type('Enter your first name', 'Zeinab ');
  await page.type('How others will see you', 'Mama Zee');
  await page.press('Save');
  await page.press('Continue');
  await page.see('Review your organization setup');
  expect(buildOwnerCompletePayload(store.getState().state.owner).profile).toMatchObject({
    first_name: 'Zeinab',
    display_name: 'Mama Zee',
  });
});
