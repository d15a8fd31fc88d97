import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { signedIn } from '../../../dev-backend/testing';
import { SupplierMessagesPage } from './messages-page';
import { SupplierThreadPage } from './thread-page';

const messagesPath = '/organizations/*/threads/*/messages/';

async function openThread(as: 'owner' | 'manager' = 'owner') {
  const backend = createBackend();
  const [thread] = backend.data.threads.all();
  const page = await openPage(SupplierThreadPage, { as, backend, params: { threadId: thread?.id } });
  await page.see('They are set aside until Monday.');
  const sent = () => backend.data.threadMessages.filter(({ body }) => body === 'Thank you!').length;
  return { ...page, sent };
}

test('a message is sent once, with two taps and where its answer is lost', async () => {
  const { backend, doubleTap, press, see, type, sent } = await openThread();
  await type('Message', ' Thank you! ');
  await doubleTap('Send');
  await see('Thank you!');
  expect(sent()).toBe(1);

  // Nor can it be looked whether it arrived.
  backend.setFaults([
    { method: 'POST', path: messagesPath, drop: 'reply', times: 1 },
    { method: 'GET', path: messagesPath, drop: 'request' },
  ]);
  await type('Message', 'Thank you!');
  await press('Send');
  await see(/nobody knows whether this was sent/);
  expect(screen.getByLabelText('Message').props.value).toBe('Thank you!');
  expect(screen.getAllByText('Thank you!')).toHaveLength(1);

  backend.setFaults([]);
  await press('Send');
  await waitFor(() => expect(screen.getAllByText('Thank you!')).toHaveLength(2));
  expect(screen.getByLabelText('Message').props.value).toBe('');
  expect(sent()).toBe(2);
});

test('a message that never arrived says so, and goes out with the next press', async () => {
  const { backend, press, see, type, sent } = await openThread();
  backend.setFaults([{ method: 'POST', path: messagesPath, drop: 'request', times: 1 }]);
  await type('Message', 'Thank you!');
  await press('Send');
  await see(/nobody knows whether this was sent/);
  expect(sent()).toBe(0);
  await press('Send');
  await waitFor(() => expect(screen.getByLabelText('Message').props.value).toBe(''));
  expect(sent()).toBe(1);
});

test('an old message passes for none that never arrived, though the conversation was not there yet', async () => {
  const backend = createBackend();
  const [thread] = backend.data.threads.all();
  const acme = backend.data.organizations.find(({ name }) => name === 'Acme Stores')?.id;
  const old = backend.data.threadMessages.find((one) => one.thread === thread?.id && one.sender_organization === acme);
  backend.setFaults([{ method: 'GET', path: messagesPath, drop: 'request' }]);
  const { press, see, type } = await openPage(SupplierThreadPage, {
    as: 'owner',
    backend,
    params: { threadId: thread?.id },
  });
  await type('Message', old?.body ?? '');
  backend.setFaults([{ method: 'POST', path: messagesPath, drop: 'request' }]);
  await press('Send');
  await see(/nobody knows whether this was sent/);
});

test('what got no answer and shows since is no reason to keep the same words to oneself later', async () => {
  const { backend, press, see, type, sent } = await openThread();
  backend.setFaults([
    { method: 'POST', path: messagesPath, drop: 'reply', times: 1 },
    { method: 'GET', path: messagesPath, drop: 'request', times: 2 },
  ]);
  await type('Message', 'Thank you!');
  await press('Send');
  await see(/nobody knows whether this was sent/);
  backend.setFaults([]);
  await press('Refresh');
  await waitFor(() => expect(screen.getByLabelText('Message').props.value).toBe(''));
  await type('Message', 'Thank you!');
  await press('Send');
  await waitFor(() => expect(screen.getAllByText('Thank you!')).toHaveLength(2));
  expect(sent()).toBe(2);
});

test('an answer comes in while the conversation is open, also for whoever is told of nothing', async () => {
  const startInterval = globalThis.setInterval;
  // Minutes pass quickly.
  const soon = ((look: () => void, ms = 0) => startInterval(look, ms / 1000)) as typeof setInterval;
  const timer = jest.spyOn(globalThis, 'setInterval').mockImplementation(soon);
  const { asked, backend, see } = await openThread('manager');
  const count = (call: RegExp) => asked().filter((one) => call.test(one)).length;
  await waitFor(() => expect(count(/GET .*threads\/$/)).toBeGreaterThan(5));
  expect(count(/GET .*messages/)).toBe(1);

  const thread = backend.data.threads.all()[0]?.id;
  const supplier = signedIn(backend, 'supplier', 13);
  await supplier.call('POST', `/organizations/13/threads/${thread}/messages/`, { body: 'They leave tomorrow.' });
  await see('They leave tomorrow.');
  timer.mockRestore();
});

test.each([
  ['', 'Conversation'],
  ['  ', ''],
])('a conversation needs somebody to write to, and is never taken for another: about "%s"', async (typed, subject) => {
  const { backend, path, press, see, type } = await openPage(SupplierMessagesPage, { as: 'owner' });
  const before = backend.data.threads.all().length;
  await press('New conversation');
  await press('Start');
  await see('Choose who to message.');
  await press('OK');
  await press('Connection');
  await press('Balogun Wholesale (supplier)');
  await type('Subject', typed);
  backend.setFaults([{ method: 'POST', path: '/organizations/*/threads/', drop: 'reply', times: 1 }]);
  await press('Start');
  await see(/^No answer came/);
  await press('Start');
  await press('Cancel');
  const made = () => backend.data.threads.all().slice(before);
  expect(made()).toMatchObject([{ subject }]);
  expect(path()).toBe('/page');

  // What was begun shows in the list, and another one only begins where somebody says so.
  await see(subject || `Thread #${made()[0]?.id}`);
  await press('Start');
  await press('Send this too');
  await waitFor(() => expect(path()).toMatch(/messages\/\d+$/));
  expect(path().endsWith(`/${made()[1]?.id}`)).toBe(true);
  expect(made()).toHaveLength(2);
});

test('whoever opens a conversation again finds what was written since', async () => {
  const { backend, press, see } = await openApp('/org/manager/suppliers/messages', { as: 'owner' });
  await press('Pots for the new year');
  await see('They are set aside until Monday.');
  await press('Back');
  const news = { body: 'Your pots are here.', sender_organization: 13, created_at: new Date().toISOString() };
  backend.data.threadMessages.insert({ ...news, thread: backend.data.threads.all()[0]?.id ?? 0 });
  await press('Pots for the new year');
  await see('Your pots are here.');
});

test('a message that got no answer says so to whoever writes the next one by then', async () => {
  const { backend, press, type, sent, holdCall } = await openThread();
  const lose = holdCall({ method: 'POST', path: messagesPath, drop: 'request' });
  await type('Message', 'Thank you!');
  await press('Send');
  await waitFor(() => expect(backend.calls.at(-1)).toMatchObject({ method: 'POST' }));
  await type('Message', 'Please add 40 boxes.');
  lose();
  await waitFor(() => expect(screen.getByRole('button', { name: 'Send' })).toBeEnabled());
  await new Promise((go) => setTimeout(go, 1000));
  expect(sent()).toBe(0);
  expect(screen.getByLabelText('Message').props.value).toBe('Please add 40 boxes.');
  expect(screen.queryByText(/No answer came|not sent|whether this was sent/)).not.toBeNull();
});
