import { screen, waitFor } from '@testing-library/react-native';
import { openApp } from '@/testing/open-page';

test('what was typed into a set-up is asked about before the way back takes it away', async () => {
  const page = await openApp('/onboarding/owner/owner-profile', { as: 'newcomer' });
  await page.press('Onboarding options');
  await page.press('Account & Profile');
  await page.type('Enter your first name', 'Zeinab');
  await page.press('Back');
  await page.press('Cancel');
  expect(page.path()).toBe('/onboarding/account');
  await page.press('Back');
  await page.press('Discard');
  await page.see("Who's in charge");
});

test('an answer that was kept is left without a question', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
  const page = await openApp('/onboarding/owner/org-name', { as: 'newcomer' });
  await page.type('Organization name', 'Zainab Textiles ');
  await page.press('Continue');
  await page.see('Add logo for your organization');
  await page.press('Back');
  await page.see("What's your organization name?");
  await waitFor(() => expect(page.path()).toBe('/onboarding/owner/org-name'));
  await page.press('Back');
  await waitFor(() => expect(page.path()).toBe('/onboarding'));
  expect(screen.queryByText('Discard changes?')).toBeNull();
});
