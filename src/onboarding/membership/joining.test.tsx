/*
 * Runs the invitation pages against a test backend, from the list through the review to the end of
 * the member set-up. Each test signs in as a named user, sometimes after changing the backend's
 * records, and then acts through visible texts as a user would. Faults, held replies and the
 * device's connection state recreate bad networks and late answers. The checks look at the screen,
 * the current path, the requests sent or the stored records.
 */
import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { InvitationsPage } from './invitations-page';

// The two offline cases are tested one after the other: first the request is dropped while the
// device still counts as online, then the device itself goes offline. Both must lead to the same
// text.
test('without a connection the page does not say that there are no invitations', async () => {
  const page = await openPage(InvitationsPage, { as: 'invited' });
  page.backend.setFaults([{ path: '/invitations/pending/', drop: 'request' }]);
  await page.restart();
  await page.see("You're offline");
  page.device.online(false);
  await page.see("You're offline");
  expect(screen.queryByText('No Invitations Yet')).toBeNull();

  // The fault is removed before the device comes back online. Nothing is pressed afterwards, so
  // the invitation has to appear by a reload that the page starts itself.
  page.backend.setFaults([]);
  page.device.online(true);
  await page.see(/Invited you as/);
});

// Each fault applies once. The accept request loses only its reply, and the test presses Accept a
// single time, so the app has to get past the lost answer without the user. The refused set-up
// step does show its message, and pressing the same button again must succeed.
test('a new member joins although an answer got lost and a step was refused', async () => {
  const page = await openApp('/', { as: 'invited' });
  page.backend.setFaults([
    { method: 'POST', path: '/invitations/*/accept/', times: 1, drop: 'reply' },
    { method: 'POST', path: '/employees/onboarding/', times: 1, status: 400, body: { detail: 'Not today.' } },
  ]);
  await page.press(/Invited you as/);
  await page.press('Accept Invitation');
  await page.press('I have read and accept these policies');
  await page.press('Complete profile');
  await page.see('Not today.');
  await page.press('Complete profile');
  await page.press('Save and finish');
  await page.see('Business Overview');
});

// The first press on Decline opens a confirmation that names the organization, and the second
// press confirms it.
test('a declined invitation leaves the list', async () => {
  const page = await openApp('/', { as: 'invited' });
  await page.press(/Invited you as/);
  await page.press('Decline');
  await page.see(/^Decline invitation from/);
  await page.press('Decline');
  await page.see('No Invitations Yet');
});

// Opens the list from the options menu in the middle of an owner's set-up. After the answer, Back
// must return to the very step where the user left off.
test('a user can decline an invitation during a set-up and continue the set-up', async () => {
  const app = await openApp('/onboarding/owner/org-name', { as: 'invited' });
  await app.press('Onboarding options');
  await app.press('Pending Invitations');
  await app.press(/Invited you as/);
  await app.press('Decline');
  await app.press('Decline');
  await app.see('No Invitations Yet');
  await app.press('Back');
  await waitFor(() => expect(app.path()).toBe('/onboarding/owner/org-name'));
});

/** A cashier with an invitation to a second business. */
function withInvitedCashier() {
  // Copies an existing invitation and overrides what ties it to a person and a business. The role
  // and the stores are looked up in the second business, because those of the original belong to
  // another one. The expiry lies 1e9 milliseconds ahead, about 11.6 days, so the invitation can
  // still be accepted whenever the test runs.
  const backend = createBackend();
  const { organizations, roles, stores, invitations } = backend.data;
  const organization = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const [invitation] = invitations.all();
  if (invitation)
    invitations.insert({
      ...invitation,
      organization,
      email: 'cashier@acme.example',
      role: roles.find((role) => role.organization === organization && role.name === 'employee')?.id ?? 0,
      stores: stores.filter((store) => store.organization === organization).map(({ id }) => id),
      responsibilities: [],
      expires_at: new Date(Date.now() + 1e9).toISOString(),
    });
  return backend;
}

// Follows a working member into a second business. The notification names the onboarding route,
// but the review must open under the business routes, since this user already has a workspace.
test('a member of one business joins a second one from a notification, and can switch back', async () => {
  const app = await openApp('/', { as: 'cashier', backend: withInvitedCashier() });
  await app.see('Business Overview');
  app.device.tapNotification({ route: '/(app)/(root)/onboarding/membership/invitations' });
  await app.press(/Invited you as/);
  await waitFor(() => expect(app.path()).toBe('/org/invitations/review'));
  // This request was sent before the switch of business, and its answer comes afterwards.
  const answer = app.holdReplies('/users/me/');
  // The double tap must lead to a single accept request, which is counted near the end of the
  // test.
  await app.doubleTap('Accept Invitation');
  await app.see('I have read and accept these policies');
  // Lets the old answer arrive once the policies page is open. If it replaced the newer user data,
  // the steps that follow could not be finished in the second business.
  answer();
  await app.press('I have read and accept these policies');
  await app.press('Complete profile');
  await app.press('Save and finish');
  await app.see('Business Overview');
  expect(app.asked().filter((call) => call.endsWith('/accept/'))).toHaveLength(1);
  const cashier = app.backend.data.users.find(({ email }) => email === 'cashier@acme.example');
  // The profile form has no field for the country, so this checks that saving the address did not
  // erase it.
  expect(cashier?.address.country).toBe('NG');
  app.device.tapNotification({ route: '/org/profile' });
  await app.press(/^Switch organization/);
  await app.see('Acme Stores');
});

// Accepting switches to the second business, whose set-up is unfinished. The user must still be
// able to go back to the first one without completing it.
test('a member of two businesses can finish the set-up in the second one later', async () => {
  const app = await openApp('/org', { as: 'cashier', backend: withInvitedCashier() });
  await app.see('Business Overview');
  app.device.tapNotification({ route: '/(app)/(root)/onboarding/membership/invitations' });
  await app.press(/Invited you as/);
  await app.press('Accept Invitation');
  await app.see('I have read and accept these policies');
  await app.press('Open Acme Stores');
  await app.see('Business Overview');
});

// Declining from the profile's own entry must end on the list under the business routes. Back then
// leads to the profile, where the entry has to disappear once no invitation is left.
test('the profile shows an invitation until it is answered', async () => {
  const app = await openApp('/org/profile', { as: 'cashier', backend: withInvitedCashier() });
  await app.press(/^Invitations/);
  await app.press(/Invited you as/);
  await app.press('Decline');
  await app.press('Decline');
  await app.see('No Invitations Yet');
  expect(app.path()).toBe('/org/invitations');
  await app.press('Back');
  await waitFor(() => expect(app.path()).toBe('/org/profile'));
  await waitFor(() => expect(screen.queryByText('Join another organization')).toBeNull());
});

// The owner belongs to two businesses. Their membership of the second is suspended and that
// business is made their current one, so the app starts in the blocked state.
test('a user who is suspended in one business can open their other one', async () => {
  const backend = createBackend();
  const { users, members, organizations } = backend.data;
  const owner = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  const marina = organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
  const job = members.find(({ user, organization }) => user === owner && organization === marina);
  members.update(job?.id ?? 0, { status: 'suspended' });
  users.update(owner, { organization: marina });
  const app = await openApp('/', { as: 'owner', backend });
  await app.see('Your membership of Marina Imports is suspended.');
  // The general text about having no membership would be wrong here, as the user still belongs to
  // the other business.
  expect(screen.queryByText(/^You are not a member of any organization/)).toBeNull();
  await app.press('Open Acme Stores');
  await app.see('Business Overview');
  expect(app.path()).toBe('/org');
});

// Runs once for each status. The accepted invitation is inserted before the app opens, so its
// absence shows that it was filtered out and not merely loaded too late.
test.each(['suspended', 'inactive'] as const)(
  'a member who is %s sees new invitations, but not an accepted one',
  async (status) => {
    const backend = createBackend();
    const { users, members, invitations } = backend.data;
    const email = 'suspended@acme.example';
    const job = members.find(({ user }) => user === users.find((one) => one.email === email)?.id);
    members.update(job?.id ?? 0, { status });
    const [like] = invitations.all();
    if (like) invitations.insert({ ...like, email, status: 'accepted' });
    const app = await openApp('/', { as: 'suspended', backend });
    await app.see('No Active Membership');
    expect(screen.queryByText(/^You already accepted an invitation/)).toBeNull();

    // The pending invitation is added while the page is open, so it can only appear through the
    // refresh. Only accepted cards have a Continue button, so its absence shows that the accepted
    // one is still hidden.
    if (like) invitations.insert({ ...like, email, status: 'pending' });
    await app.press('Refresh');
    await app.see(/Invited you as/);
    expect(screen.queryByText('Continue')).toBeNull();
  },
);
