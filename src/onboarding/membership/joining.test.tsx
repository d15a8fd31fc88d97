import { screen } from '@testing-library/react-native';
import { openApp, openPage } from '@/testing/open-page';
import { InvitationsPage } from './invitations-page';

test('without a connection nobody is told that they were not invited', async () => {
  const page = await openPage(InvitationsPage, { as: 'invited' });
  page.backend.setFaults([{ path: '/invitations/pending/', drop: 'request' }]);
  await page.restart();
  await page.see("You're offline");
  page.device.online(false);
  await page.see("You're offline");
  expect(screen.queryByText('No Invitations Yet')).toBeNull();

  page.backend.setFaults([]);
  page.device.online(true);
  await page.see(/Invited you as/);
});

test('a new member goes on, whichever answer gets lost', async () => {
  const page = await openApp('/', { as: 'invited' });
  page.backend.setFaults([
    { method: 'POST', path: '/invitations/*/accept/', times: 1, drop: 'reply' },
    { method: 'POST', path: '/employees/onboarding/', times: 1, drop: 'reply' },
    { method: 'PATCH', path: '/users/*/', times: 1, drop: 'reply' },
  ]);
  await page.press(/Invited you as/);
  await page.press('Accept Invitation');
  await page.press('I have read and accept these policies');
  await page.press('Complete profile');
  await page.press('Save and finish');
  await page.see('Business Overview');
});

test('a declined invitation is off the list', async () => {
  const page = await openApp('/', { as: 'invited' });
  await page.press(/Invited you as/);
  await page.press('Decline');
  await page.see(/^Decline invitation from/);
  await page.press('Decline');
  await page.see('No Invitations Yet');
});
