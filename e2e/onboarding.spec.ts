/*
 * Takes newcomers through sign-up, an invitation, the affiliate program and the creation of a
 * business. The three `describe` helpers fill in the set-up in its fixed order of organization,
 * owner and store, and each starts on the page where the one before it stops. Tests reload the
 * page or have the backend lose a reply on the way, then look at where the app ends up and what
 * the backend holds.
 */
import type { Page } from '@playwright/test';
import { button, choose, expect, field, openProfile, signIn, test } from './journey';

/** Goes through the set-up up to the owner's profile. */
async function describeOrganization(page: Page, name: string, isReferred = false) {
  await expect(page).toHaveURL(/\/onboarding\/owner$/);
  // Somebody who came through a referral isn't asked how they found the app; anybody else has to
  // answer before going on.
  if (isReferred) await expect(page.getByText('Referral already connected')).toBeVisible();
  else await page.getByText('I found Kelvaro another way').click();
  await button(page, "Let's Get Started").click();
  await expect(page).toHaveURL(/org-name$/);
  await page.getByRole('textbox', { name: 'Organization name' }).fill(name);
  await button(page, 'Continue').click();
  await button(page, 'Skip for now').click();
  await expect(page).toHaveURL(/org-slug$/);
  // The check of the handle has to come back before the next tap.
  await expect(page.getByText('This handle is available.')).toBeVisible();
  await button(page, 'Continue').click();
  await expect(page).toHaveURL(/org-location$/);
  await choose(page, 'State', 'Lagos');
  await choose(page, 'City', 'Ikeja');
  await button(page, 'Continue').click();
  await expect(page).toHaveURL(/owner-profile$/);
}

async function describeOwner(page: Page) {
  await page.getByRole('textbox', { name: 'First name' }).fill('Ngozi');
  await page.getByRole('textbox', { name: 'Last name' }).fill('Eze');
  await page.getByRole('textbox', { name: 'Phone' }).fill('08031234567');
  await button(page, 'Continue').click();
  await button(page, 'Continue to Store Setup').click();
}

/**
 * Stops with the address filled in, before the last Continue, so the caller decides when to open
 * the summary.
 */
async function describeStore(page: Page) {
  await button(page, "Let's Go").click();
  await page.getByRole('textbox', { name: 'Store name' }).fill('Allen Avenue');
  await button(page, 'Continue').click();
  await page.getByRole('textbox', { name: 'Primary number' }).fill('08031234567');
  await button(page, 'Continue').click();
  await choose(page, 'Store type', 'Retail store');
  await page.getByRole('combobox', { name: 'Product categories' }).click();
  await page.getByText('Food and drinks', { exact: true }).last().click();
  // Which entry of the group is taken doesn't matter, as long as one is.
  await page.getByRole('checkbox').first().click();
  await button(page, 'Done').click();
  await button(page, 'Continue').click();
  await page.getByRole('textbox', { name: 'Street address' }).fill('12 Allen Avenue');
}

test('a new user signs up and creates a business', async ({ page, server }) => {
  await page.goto('/');
  await button(page, 'Next').click();
  await button(page, 'Next').click();
  await button(page, 'Sign up').click();
  await page.getByRole('textbox', { name: 'Email' }).fill('ngozi@example.com');
  await page.getByRole('textbox', { name: 'Password' }).fill('Bright-Shop-7');
  await page.getByRole('checkbox').click();
  await button(page, 'Sign Up').click();
  const code = page.getByRole('textbox', { name: /code/i });
  // The code field shows that the sign-up went through, so the mailbox is read after the message
  // has arrived.
  await code.waitFor();
  await code.fill(server.backend.mailbox[0]?.code ?? '');
  await button(page, 'Verify Email').click();
  await page.getByText('Create organization').click();

  await describeOrganization(page, 'Bright Foods');
  await describeOwner(page);
  await describeStore(page);
  await button(page, 'Continue').click();
  // A plain string matches in upper or lower case, so this finds the name however the summary
  // writes it.
  await expect(page.getByText('Bright foods')).toBeVisible();
  const visited: string[] = [];
  // Listens from before the tap. A brief detour to the first page of the set-up would go unnoticed
  // if only the final address were checked.
  page.on('framenavigated', (frame) => visited.push(frame.url()));
  await button(page, 'Create My Business').click();
  await expect(page).toHaveURL(/\/org$/);
  expect(visited.join()).not.toContain('/onboarding/owner');
  await expect(page.getByText('Your organization is ready.')).toBeVisible();
  await expect(page.getByText('Your Store Is Empty')).toBeVisible();
});

test('a set-up survives a reload and a lost reply, and creates one business', async ({
  page,
  server,
  expectedErrors,
}) => {
  // The lost reply shows up as a network error in the console, which would otherwise fail the test
  // at its end.
  expectedErrors.push(/ERR_|Failed to load/);
  await signIn(page, 'newcomer');
  await page.getByText('Create organization').click();
  await describeOrganization(page, 'Zainab Textiles');

  // Reloads halfway: the app must return to the owner's step and still know the organization,
  // which isn't entered again.
  await page.reload();
  await expect(page).toHaveURL(/owner-profile$/);
  await describeOwner(page);
  await describeStore(page);
  await button(page, 'Continue').click();
  await expect(page.getByText('Zainab textiles')).toBeVisible();

  // The reply to the first completion is lost after the backend has received the call. With
  // `times: 1`, a repeated call gets its answer.
  server.backend.setFaults([{ method: 'POST', path: '/onboarding/owner/complete/', times: 1, drop: 'reply' }]);
  await button(page, 'Create My Business').click();
  await expect(page).toHaveURL(/\/org$/);

  // Asks the backend itself, because a repeat that created a second business could look the same
  // on the page.
  expect(server.backend.data.organizations.filter(({ name }) => name === 'Zainab Textiles')).toHaveLength(1);
});

test('an invited employee joins in spite of a lost reply and a reload', async ({ page, server, expectedErrors }) => {
  expectedErrors.push(/ERR_|Failed to load/);
  await signIn(page, 'invited');
  await page.getByText('Invited you as').click();
  // The acceptance loses its reply once, and the user's own data comes 1.5 seconds late, so the
  // following pages have to cope with an app that learns of the new membership slowly.
  server.backend.setFaults([
    { method: 'POST', path: '/invitations/*/accept/', times: 1, drop: 'reply' },
    { method: 'GET', path: '/users/me/', delayMs: 1500 },
  ]);
  await button(page, 'Accept Invitation').click();
  await page.getByRole('checkbox').click();
  await button(page, 'Complete profile').click();
  await expect(page).toHaveURL(/invitations\/profile$/);
  await page.reload();
  const name = field(page, 'First name');
  // Emptied on purpose, so that saving is refused and the page has to lead back to this field.
  await name.fill('');
  await field(page, 'Street address').fill('5 Awolowo Road');
  // Makes sure that the field has scrolled away; otherwise the check after saving would pass
  // without any scrolling.
  await expect(name).not.toBeInViewport();
  await button(page, 'Save and finish').click();
  await expect(name).toBeInViewport();
  await name.fill('Chidi');
  await button(page, 'Save and finish').click();
  await expect(page).toHaveURL(/\/org$/);
  await openProfile(page);
  // The surname wasn't entered here, so it must have survived the reload and the save.
  await expect(page.getByText('Chidi Nwosu').first()).toBeVisible();
});

test('a user with a referral link becomes an affiliate', async ({ page, server }) => {
  const code = server.backend.data.referralProfiles.all()[0]?.code ?? '';
  await page.goto(`/refer/${code}`);
  // Waits until the app has dealt with the link. The sign-in loads a new page and could cut that
  // short.
  await expect(page).not.toHaveURL(/refer/);
  await signIn(page, 'newcomer');
  await page.getByText('Learn more about our affiliate program.').click();
  // The code has outlasted the sign-in and fills the field by itself.
  await expect(page.getByRole('textbox', { name: /code/i })).toHaveValue(code);
  await button(page, 'Start earning').click();
  await page.getByRole('textbox', { name: 'Phone number' }).fill('08031234567');
  await button(page, 'Complete setup').click();
  await expect(page).toHaveURL(/\/org\/affiliate$/);
});

test('an affiliate creates a business and keeps the affiliate account', async ({ page, server }) => {
  await signIn(page, 'affiliate');
  await button(page, 'Open profile').click();
  await page.getByText('Manage your own business').click();
  await button(page, 'Continue').click();
  // The affiliate already has a referral, so the helper expects the notice and skips the question.
  await describeOrganization(page, 'Halima Spices', true);
  await describeOwner(page);
  await describeStore(page);
  await button(page, 'Continue').click();
  await button(page, 'Create My Business').click();
  await expect(page).toHaveURL(/\/org$/);

  await openProfile(page);
  await page.getByText('Refer & Earn').click();
  await expect(page.getByText('HALIMA1007')).toBeVisible();
  await button(page, 'Open profile').click();
  await expect(page.getByText('Sign out from your account')).toBeVisible();
  // The sign-out text above shows that the page is filled, so a count of zero means that the offer
  // is gone and not merely late.
  await expect(page.getByText('Manage your own business')).toHaveCount(0);
  // Two steps lead from the affiliate's profile over the affiliate page to the profile of the
  // organization.
  await button(page, 'Back').click();
  await button(page, 'Back').click();
  await expect(page).toHaveURL(/\/org\/profile$/);
  expect(server.backend.findMistakes()).toEqual([]);
});
