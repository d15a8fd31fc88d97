/*
 * Runs the notification pages against a test backend and checks what the user sees, where the app
 * goes and which requests it makes. Faults and held replies are set before the action they
 * concern, since they must be in place when its request goes out. Some tests change the backend's
 * data directly, so that the app's cache is out of date on purpose.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { NotificationsPage } from './notifications-page';

/** Only these are in the owner's inbox, all unread. */
function inboxOf(...payloads: object[]) {
  const backend = createBackend();
  const { notifications, users } = backend.data;
  // The backend starts with notifications of its own, which would spoil the counts.
  notifications.removeWhere(() => true);
  const user = users.find(({ email }) => email === 'owner@acme.example')?.id ?? 0;
  for (const [index, payload] of payloads.entries()) {
    // Each is one second older than the one before, so News 1 is the newest.
    const created_at = new Date(Date.now() - index * 1000).toISOString();
    const texts = { type: 'system.announcement', title: `News ${index + 1}`, body: '' };
    notifications.insert({ ...texts, user, payload, read_at: null, created_at });
  }
  return backend;
}

test('a notification opens its page, and the bell there knows already that it was read', async () => {
  const backend = inboxOf({ route: '/org/customers' }, {});
  const app = await openApp('/org/notifications', { as: 'owner', backend });
  await app.see('2 Total  • 2 Unread');
  // With the count request failing, the "1 unread" below can only come from the app's own change
  // to the 2 it already had.
  backend.setFaults([{ method: 'GET', path: '/notifications/unread-count/', status: 500 }]);
  await app.press(/^News 1/);
  await waitFor(() => expect(app.path()).toBe('/org/customers'));
  await screen.findByLabelText('Notifications, 1 unread');
});

test('a notification shows what has become of an expense that was seen before, and so does the list behind it', async () => {
  const backend = createBackend();
  const { expenses } = backend.data;
  const expense = expenses.find(({ title }) => title === 'Business permit');
  const app = await openApp('/org/manager/expenses/list', { as: 'owner', backend });
  await app.press(/^Business permit/);
  await app.see('Awaiting review');
  // Changed straight in the backend, so the app still holds the old status; only fetching again
  // after the tap can show the new one.
  expenses.update(expense?.id ?? 0, { status: 'approved' });
  app.device.tapNotification({
    route: '/org/manager/expenses/[expenseId]',
    params: { expenseId: String(expense?.id) },
  });
  await app.see('Approved and locked');
  await app.press('Back');
  await screen.findByRole('button', { name: /^Business permit.*Approved/ });
});

test('what leads nowhere is read where it stands, in a list that stays as long as it was loaded', async () => {
  const backend = inboxOf({ route: 'https://elsewhere.example' }, { route: '/org/announcements' });
  const app = await openApp('/org/notifications', { as: 'owner', backend });
  const lists = () => app.asked().filter((call) => call === 'GET /notifications/').length;
  await app.see('2 Total  • 2 Unread');
  // Taken after the first load: reading both must leave this number as it is, so the rows have to
  // change without another request for the list.
  const loaded = lists();
  await app.press(/^News 1/);
  await app.see('2 Total  • 1 Unread');
  await app.press(/^News 2/);
  await app.see('2 Total  • 0 Unread');
  expect(lists()).toBe(loaded);
  expect(app.path()).toBe('/org/notifications');
});

test('all are read at once, also those that do not show', async () => {
  const app = await openPage(NotificationsPage, { as: 'owner' });
  await app.doubleTap('Mark all as read');
  await app.see('20 Total  • 0 Unread');
  // Asks the backend rather than the screen, which has only 20 rows. Other users may keep unread
  // ones.
  expect(app.backend.data.notifications.filter(({ read_at }) => !read_at).map(({ user }) => user)).not.toContain(1001);
  expect(app.asked().filter((call) => call === 'POST /notifications/read-all/')).toHaveLength(1);
});

test('a tap that started the app opens its page, however slow the line, and never later over another one', async () => {
  const app = await openApp('/', { as: 'owner' });
  await waitFor(() => expect(app.asked()).toContain('POST /notifications/push-token/'));
  // The login stays unanswered until answer() runs, so the page has to open without waiting for
  // it.
  const answer = app.holdReplies('/auth/login');
  await app.restart();
  app.device.tapNotification({ route: '/org/customers' });
  await waitFor(() => expect(app.path()).toBe('/org/customers'));
  await app.press('Back');
  await waitFor(() => expect(app.path()).toBe('/org'));
  answer();
  await waitFor(() => expect(app.asked()).toContain('GET /notifications/unread-count/'));
  // The late login must not open the tapped page a second time, now that the user has gone back.
  expect(app.path()).toBe('/org');
});

test.each([
  ['window', '/org/app-settings', 'About Kelvaro', 'Last Release'],
  ['list of choices', '/org/app-settings', /^Number Format/, 'Compact'],
  ['menu', '/org', 'Store Preview, Main', 'All Stores'],
])(
  'a tapped notification shows its page over an open %s, which comes back afterwards',
  async (_, path, row, inside) => {
    const app = await openApp(path, { as: 'owner' });
    await app.press(row);
    await app.see(inside);
    app.device.tapNotification({ route: '/org/customers' });
    await waitFor(() => expect(app.path()).toBe('/org/customers'));
    // What was open must not show over the new page, yet has to return after Back, so it may be
    // hidden but not closed for good.
    await waitFor(() => expect(screen.queryByText(inside)).toBeNull());
    await app.press('Back');
    await app.see(inside);
  },
);

const flip = async (name: string) => fireEvent(await screen.findByLabelText(name), 'valueChange');

test('preferences changed one after the other all hold, and a time stays as it is typed', async () => {
  const app = await openPage(NotificationsPage, { as: 'owner', params: { view: 'preferences' } });
  await screen.findByLabelText('Push');
  const answer = app.holdReplies('/notifications/preferences/');
  await flip('Push');
  await flip('Email');
  await flip('Quiet hours');
  const start = await screen.findByPlaceholderText('22:00');
  // The field becomes editable while the replies are still held, so the switch takes effect before
  // the backend confirms it.
  await waitFor(() => expect(start.props.editable).toBe(true));
  // Types as a user would, so the field also passes on four unfinished times before "21:30".
  for (const text of ['2', '21', '21:', '21:3', '21:30']) await fireEvent.changeText(start, text);
  answer();
  await waitFor(() =>
    expect(app.backend.data.notificationPreferences.find(({ user }) => user === 1001)).toMatchObject({
      channels: { in_app: true, push: false, email: true },
      quiet_hours_enabled: true,
      quiet_hours_start: '21:30',
    }),
  );
  expect(screen.getByDisplayValue('21:30')).toBeTruthy();
});

test('a refused preference goes back to what is stored and says why', async () => {
  const app = await openPage(NotificationsPage, { as: 'owner', params: { view: 'preferences' } });
  app.backend.setFaults([
    { method: 'PATCH', path: '/notifications/preferences/', status: 400, body: { detail: 'Not now.' } },
  ]);
  await flip('Push');
  await app.see('Not now.');
  // Push was on before, so it has to return to on after the refusal.
  await waitFor(() => expect(screen.getByLabelText('Push').props.on).toBe(true));
});
