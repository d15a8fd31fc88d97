/*
 * Holds back the profile request to check that a press during loading leads to the question
 * without an alert, and that a second press, still without a choice, brings the alert.
 */
import { screen } from '@testing-library/react-native';
import { OwnerOnboardingPage } from '@/onboarding/owner/owner-onboarding-page';
import { openPage } from '@/testing/open-page';

test('submitting while the profile loads waits for the profile', async () => {
  const page = await openPage(OwnerOnboardingPage, { as: 'newcomer' });
  const answer = page.holdReplies('/affiliate/profile/');
  await page.restart();
  await page.press("Let's Get Started");
  answer();
  await page.see('How did you hear about Kelvaro?');
  expect(screen.queryByText('Tell us how you found Kelvaro')).toBeNull();
  await page.press("Let's Get Started");
  await page.see('Tell us how you found Kelvaro');
});
