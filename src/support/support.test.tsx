import { act, screen, waitFor } from '@testing-library/react-native';
import { links } from '@/device/links';
import { createBackend, openApp } from '@/testing/open-page';

const PAGE = '/org/support';
const LIST = '/support/requests/';
const SENT = 'Your support request was sent. We will follow up soon.';

type Opened = Awaited<ReturnType<typeof openApp>>;

const pdf = (name: string) => new File([name], name, { type: 'application/pdf' });

async function pick({ device, press, see }: Opened, ...names: string[]) {
  for (const name of names) {
    device.pickFile(pdf(name));
    await press('Add file');
    await see(name);
  }
}

async function fillIn(app: Opened, message = ' The printer stays silent. ') {
  await app.type('Subject', 'No receipt');
  await app.type('Message', message);
}

const requestsOf = ({ backend }: Opened) =>
  backend.data.supportRequests.filter(({ subject }) => subject === 'No receipt');

const UPLOAD = { method: 'POST', path: `${LIST}*/attachments/` };

/** The last request of the owner, with an answer that they have not seen. */
async function openRequest(backend = createBackend()) {
  const request = backend.data.supportRequests.all().at(-1);
  if (!request) throw new Error('There is no request');
  const app = await openApp(`${PAGE}/${request.id}`, { as: 'owner', backend });
  await app.see('Support Team');
  const replies = () => backend.data.supportComments.filter(({ request: id, user }) => id === request.id && !!user);
  return { app, backend, request, replies, files: () => backend.data.supportFiles.all() };
}

test('a request is made once, however its answer was lost, and its files follow it', async () => {
  const backend = createBackend();
  const app = await openApp(PAGE, { as: 'owner', backend });
  await app.type('Subject', 'No');
  await app.press('Submit request');
  await app.see(/^Subject is too short/);
  await fillIn(app);
  await app.type('Contact email', 'owner@acme');
  await app.press('Submit request');
  await app.see('Please enter a valid contact email.');
  expect(requestsOf(app)).toEqual([]);

  await app.type('Contact email', '');
  await pick(app, 'log.pdf');
  backend.setFaults([{ method: 'POST', path: LIST, drop: 'reply', times: 1 }]);
  await app.doubleTap('Submit request');
  await app.see(/ No receipt, /);
  await app.press('Yes');
  await app.see(SENT);
  expect(requestsOf(app)).toMatchObject([{ message: 'The printer stays silent.', organization_id: 11, store_id: 101 }]);
  expect(backend.data.supportFiles.all()).toMatchObject([{ filename: 'log.pdf', comment_id: null }]);
  expect(screen.getByLabelText('Subject').props.value).toBe('');
  await waitFor(() => expect(screen.queryByText('log.pdf')).toBeNull());
});

test('a file that fails is no failure of the reply, and one whose answer was lost has arrived', async () => {
  const { app, backend, replies, files } = await openRequest();
  await app.type('Message', 'Here they are');
  await pick(app, 'a.pdf', 'b.pdf', 'c.pdf');
  backend.setFaults([
    { ...UPLOAD, drop: 'reply', times: 1 },
    { ...UPLOAD, status: 500, times: 1 },
  ]);
  await app.press('Send reply');
  await app.see('Reply sent, but 1 attachment failed to upload.');
  await app.press('OK');
  const [reply] = replies();
  expect(reply).toMatchObject({ message: 'Here they are' });
  expect(files().map(({ comment_id }) => comment_id)).toEqual([reply?.id, reply?.id]);

  // Without a word it belongs to the request itself.
  const [missing = ''] = ['a.pdf', 'b.pdf', 'c.pdf'].filter((name) => !files().some((one) => one.filename === name));
  await pick(app, missing);
  backend.setFaults([{ ...UPLOAD, status: 500, times: 1 }]);
  await app.press('Send reply');
  await app.see('Nothing was sent');
  await app.press('OK');
  await pick(app, missing);
  await app.press('Send reply');
  await app.see('Your support reply was sent successfully.');
  expect(replies()).toHaveLength(1);
  expect(files().at(-1)).toMatchObject({ filename: missing, comment_id: null });
});

test('the files that show when a text is sent are those that follow it', async () => {
  const app = await openApp(PAGE, { as: 'owner' });
  await fillIn(app);
  await pick(app, 'log.pdf');
  const release = app.holdReplies(LIST);
  await app.press('Submit request');
  await app.see('Sending…');
  expect(screen.queryByLabelText('Remove log.pdf')).toBeNull();
  release();
  await app.see(SENT);
  expect(app.backend.data.supportFiles.all()).toMatchObject([{ filename: 'log.pdf' }]);
});

test('a file that no app can open is not passed over in silence', async () => {
  const backend = createBackend();
  const file = { file: 'log.docx', filename: 'log.docx', mime_type: 'application/msword', file_size: 5 };
  backend.data.supportFiles.insert({ ...file, request: backend.data.supportRequests.all().at(-1)?.id ?? 0 });
  jest.spyOn(links, 'canOpen').mockResolvedValue(true);
  jest.spyOn(links, 'open').mockRejectedValueOnce(new Error('No activity found'));
  const { app } = await openRequest(backend);
  await app.press('log.docx');
  await app.see('No app on this device can open this file.');
});

test('what somebody sent is neither finished nor told of by the next user of the phone', async () => {
  const { app, backend, files } = await openRequest();
  await app.type('Message', 'Here it is');
  await pick(app, 'a.pdf');
  const release = app.holdReplies('/comments/');
  await app.press('Send reply');
  await waitFor(() => expect(backend.data.supportComments.all().at(-1)?.message).toBe('Here it is'));
  await act(async () => app.device.tapNotification({ route: '/org/profile' }));
  await app.press('Logout');
  await app.press('Sign Out');
  await app.press('Leave');
  await waitFor(() => expect(app.path()).toBe('/sign-in'));
  release();
  await act(async () => app.signIn('cashier'));
  await waitFor(() => expect(app.path()).not.toBe('/sign-in'));
  expect(files()).toEqual([]);
  expect(screen.queryByText('Your support reply was sent successfully.')).toBeNull();
});

test('without a line, support can still be written to', async () => {
  const app = await openApp('/org/profile', { as: 'owner' });
  await app.see('Support');
  await act(async () => app.device.online(false));
  await app.press(/^Support/);
  await app.see('Need help right now?');
  await app.see('Reconnect to see this part.');
});

test('what was written on after a lost answer is sent as well only once somebody says so, and the first shows', async () => {
  const backend = createBackend();
  const app = await openApp(PAGE, { as: 'owner', backend });
  await app.see('Invoice for the accountant');
  await fillIn(app);
  // From the request on, no answer comes.
  const { fetch } = backend;
  backend.fetch = async (...call) => {
    const reply = await fetch(...call);
    if (requestsOf(app).length) throw new TypeError('Network request failed');
    return reply;
  };
  await app.press('Submit request');
  await app.see(/^No answer came/);

  backend.fetch = fetch;
  await app.type('Message', ' Since today.');
  await app.press('Submit request');
  await app.see('An earlier one may have been done');
  await app.press('Cancel');
  expect(screen.queryByText('Submission failed')).toBeNull();
  await app.see('No receipt');
  expect(requestsOf(app)).toHaveLength(1);
});

test('an older request with the same words is not taken for one that got lost, wherever it stands in the list', async () => {
  const backend = createBackend();
  const { supportRequests, supportComments } = backend.data;
  const [old] = supportRequests.all();
  if (!old) throw new Error('There is no request');
  const { id: _, ...like } = old;
  Object.assign(old, { subject: 'No receipt', message: 'The printer stays silent.', answer_at: null });
  for (let number = 0; number < 25; number += 1) {
    supportRequests.insert({ ...like, subject: `Question ${number}`, created_at: new Date().toISOString() });
  }
  const app = await openApp(PAGE, { as: 'owner', backend });
  await fillIn(app);
  backend.setFaults([{ method: 'POST', path: LIST, drop: 'request', times: 1 }]);
  await app.press('Submit request');
  await app.see(/^No answer came/);
  const answered = { message: 'Does it now?', user: null, created_at: new Date().toISOString() };
  supportComments.insert({ ...answered, request: old.id });
  await app.press('Submit request');
  await app.see(SENT);
  expect(requestsOf(app)).toHaveLength(2);
});

test('while the requests can’t be listed, help can still be asked for, and what got no answer is asked about', async () => {
  const app = await openApp(PAGE, { as: 'owner' });
  await fillIn(app);
  const isDown = { method: 'GET', path: LIST, status: 500 };
  app.backend.setFaults([isDown, { method: 'POST', path: LIST, drop: 'reply', times: 1 }]);
  await app.press('Submit request');
  await app.see(/^No answer came/);
  expect(requestsOf(app)).toHaveLength(1);
  await app.press('Submit request');
  await app.see('An earlier one may have been done');
  await app.press('Send this too');
  await app.see(SENT);
  expect(requestsOf(app)).toHaveLength(2);
});

test('a request that slides down to the next page of the list shows once', async () => {
  const backend = createBackend();
  const { supportRequests } = backend.data;
  const [old] = supportRequests.all();
  if (!old) throw new Error('There is no request');
  const { id: _, ...like } = old;
  const ask = (subject: string, age: number) =>
    supportRequests.insert({ ...like, subject, created_at: new Date(Date.now() - age).toISOString() });
  for (let number = 1; number <= 25; number += 1) ask(`Question ${number}`, number * 1000);
  const app = await openApp(PAGE, { as: 'owner', backend });
  await app.see('Question 20');
  ask('From another phone', 0);
  await app.press('Load more requests');
  await app.see('Question 21');
  expect(screen.getAllByText('Question 20')).toHaveLength(1);
});

test('Home follows when a request is read before the list of them has come', async () => {
  const app = await openApp('/org', { as: 'owner' });
  const release = app.holdReplies(LIST);
  const mustBeAsked = (times: number) => () =>
    expect(app.asked().filter((call) => call === `GET ${LIST}`).length).toBeGreaterThanOrEqual(times);
  await waitFor(mustBeAsked(1));
  const request = app.backend.data.supportRequests.find(({ is_unread }) => is_unread);
  await act(async () => app.device.tapNotification({ route: `${PAGE}/${request?.id}` }));
  await app.see('Support Team');
  const asked = app.asked().filter((call) => call === `GET ${LIST}`).length;
  release();
  await app.press('Back');
  // What the first one says is out of date.
  await waitFor(mustBeAsked(asked + 1));
  await app.see('Help');
});

test.each([
  ['somebody who cannot get in', undefined, []],
  ['somebody in the middle of a set-up', 'newcomer', ['Onboarding options', 'Get Help']],
  ['a suspended member', 'suspended', ['Help']],
  ['an affiliate without a business', 'affiliate', ['Open profile', /^Support/]],
  ['a cashier', 'cashier', ['Support']],
] as const)('%s finds the way to people', async (_, as, way) => {
  const app = await openApp('/sign-in', { as });
  for (const step of way) await app.press(step);
  await app.see('Email Support');
});
