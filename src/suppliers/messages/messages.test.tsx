import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { SupplierMessagesPage } from './messages-page';
import { SupplierThreadPage } from './thread-page';

async function openThread() {
  const backend = createBackend();
  const [thread] = backend.data.threads.all();
  const page = await openPage(SupplierThreadPage, { as: 'owner', backend, params: { threadId: thread?.id } });
  await page.see('They are set aside until Monday.');
  const sent = () => backend.data.threadMessages.filter(({ body }) => body === 'Thank you!').length;
  return { ...page, sent };
}

test('a message is sent once with two taps, and shows even if the conversation cannot be loaded again', async () => {
  const { backend, doubleTap, see, type, sent } = await openThread();
  backend.setFaults([{ method: 'GET', path: '/organizations/*/threads/*/messages/', status: 500 }]);
  await type('Message', ' Thank you! ');
  await doubleTap('Send');
  await see('Thank you!');
  await waitFor(() => expect(screen.getByLabelText('Message').props.value).toBe(''));
  expect(sent()).toBe(1);
});

test('a message without an answer stays in the field, and the conversation shows whether it has arrived', async () => {
  const { backend, press, see, type } = await openThread();
  backend.setFaults([{ method: 'POST', path: '/organizations/*/threads/*/messages/', drop: 'reply', times: 1 }]);
  await type('Message', 'Thank you!');
  await press('Send');
  await see('No answer came, so this may or may not have been saved. Check before you try again.');
  expect(screen.getByLabelText('Message').props.value).toBe('Thank you!');
  await see('Thank you!');
});

test('a conversation needs a connection, and begins with one call', async () => {
  const { backend, doubleTap, path, press, see } = await openPage(SupplierMessagesPage, { as: 'owner' });
  const before = backend.data.threads.all().length;
  await press('New conversation');
  await press('Start');
  await see('Choose who to message.');
  await press('OK');
  await press('Connection');
  await press('Balogun Wholesale (supplier)');
  await doubleTap('Start');
  await waitFor(() => expect(path()).toMatch(/messages\/\d+$/));
  const made = backend.data.threads.all().slice(before);
  expect(made).toMatchObject([{ subject: 'Conversation' }]);
  expect(path().endsWith(`/${made[0]?.id}`)).toBe(true);
});

test('a conversation that is opened again shows the new messages', async () => {
  const { backend, press, see } = await openApp('/org/manager/suppliers/messages', { as: 'owner' });
  await press('Pots for the new year');
  await see('They are set aside until Monday.');
  await press('Back');
  const message = { body: 'Your pots are here.', sender_organization: 13, created_at: new Date().toISOString() };
  backend.data.threadMessages.insert({ ...message, thread: backend.data.threads.all()[0]?.id ?? 0 });
  await press('Pots for the new year');
  await see('Your pots are here.');
});
