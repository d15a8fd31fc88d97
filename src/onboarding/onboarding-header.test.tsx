import { openApp } from '@/testing/open-page';
import { getOnboardingStore } from './draft/onboarding-store';

test('"Start Over" clears the answers only after a confirmation', async () => {
  const page = await openApp('/onboarding/owner/org-name', { as: 'newcomer' });
  const newcomer = page.backend.data.users.find(({ email }) => email === 'newcomer@acme.example');
  const { actions, store } = getOnboardingStore(newcomer?.id);
  actions.setIntent('owner');
  actions.updateOwner({ organization: { name: 'Zainab Textiles' } });

  await page.press('Onboarding options');
  await page.press('Start Over');
  await page.press('Keep Going');
  expect(store.getState().state.owner?.organization?.name).toBe('Zainab Textiles');

  await page.press('Onboarding options');
  await page.press('Start Over');
  await page.see(/clear the details/);
  await page.press('Start Over');
  await page.see('How did you hear about Kelvaro?');
  expect(store.getState().state).toEqual({ signupIntent: 'owner', currentStep: 'owner' });
});
