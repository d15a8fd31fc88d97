import { screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';
import { useUnreadNotificationsCount } from '@/core/notifications/notification-hooks';
import { openPage } from '@/testing/open-page';
import { DataStorageSection } from './data-and-storage';

/** The settings open over another page. */
function SettingsOverForm() {
  const { data } = useUnreadNotificationsCount();
  return (
    <>
      {data ? <TextInput placeholder="Note" /> : null}
      <DataStorageSection />
    </>
  );
}

test('clearing the cache reloads all data and keeps typed text', async () => {
  const app = await openPage(SettingsOverForm, { as: 'owner' });
  const field = await screen.findByPlaceholderText('Note');
  await app.press(/^Clear Cache/);
  const before = app.asked().length;
  app.holdReplies('/notifications/unread-count/');
  await app.press('Clear cache');
  await app.see('Cache cleared');
  expect(app.asked().slice(before)).toEqual(
    expect.arrayContaining(['GET /notifications/unread-count/', 'GET /users/me/']),
  );
  expect(screen.getByPlaceholderText('Note')).toBe(field);
});
