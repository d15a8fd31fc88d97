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

/** The last request of the owner, with an unread reply. */
async function openRequest(backend = createBackend()) {
  const request = backend.data.supportRequests.all().at(-1);
  if (!request) throw new Error('There is no request');
  const app = await openApp(`${PAGE}/${request.id}`, { as: 'owner', backend });
  await app.see('Support Team');
  const replies = () => backend.data.supportComments.filter(({ request: id, user }) => id === request.id && !!user);
  return { app, backend, request, replies, files: () => backend.data.supportFiles.all() };
}

test('a request is sent once, and its files follow it', async () => {
  const app = await openApp(PAGE, { as: 'owner' });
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
  await app.doubleTap('Submit request');
  await app.see(SENT);
  expect(requestsOf(app)).toMatchObject([{ message: 'The printer stays silent.', organization_id: 11, store_id: 101 }]);
  expect(app.backend.data.supportFiles.all()).toMatchObject([{ filename: 'log.pdf', comment_id: null }]);
  expect(screen.getByLabelText('Subject').props.value).toBe('');
  await waitFor(() => expect(screen.queryByText('log.pdf')).toBeNull());
});

test('a refused request shows the reason and keeps what was typed', async () => {
  const app = await openApp(PAGE, { as: 'owner' });
  await fillIn(app);
  app.backend.setFaults([{ method: 'POST', path: LIST, status: 403, body: { detail: 'Support is closed today.' } }]);
  await app.press('Submit request');
  await app.see('Submission failed');
  await app.see('Support is closed today.');
  await app.press('OK');
  expect(screen.getByLabelText('Subject').props.value).toBe('No receipt');
});

test('files belong to the reply that they are sent with, and those that failed are counted', async () => {
  const { app, backend, replies, files } = await openRequest();
  await app.type('Message', 'Here they are');
  await pick(app, 'a.pdf', 'b.pdf', 'c.pdf');
  backend.setFaults([{ ...UPLOAD, status: 500, times: 1 }]);
  await app.press('Send reply');
  await app.see('Reply sent, but 1 attachment failed to upload.');
  await app.press('OK');
  const [reply] = replies();
  expect(reply).toMatchObject({ message: 'Here they are' });
  expect(files().map(({ comment_id }) => comment_id)).toEqual([reply?.id, reply?.id]);

  // Without a text it belongs to the request itself.
  await pick(app, 'd.pdf');
  await app.press('Send reply');
  await app.see('Your support reply was sent successfully.');
  expect(replies()).toHaveLength(1);
  expect(files().at(-1)).toMatchObject({ filename: 'd.pdf', comment_id: null });
});

test('a file that no app can open is reported', async () => {
  const backend = createBackend();
  const file = { file: 'log.docx', filename: 'log.docx', mime_type: 'application/msword', file_size: 5 };
  backend.data.supportFiles.insert({ ...file, request: backend.data.supportRequests.all().at(-1)?.id ?? 0 });
  jest.spyOn(links, 'canOpen').mockResolvedValue(true);
  jest.spyOn(links, 'open').mockRejectedValueOnce(new Error('No activity found'));
  const { app } = await openRequest(backend);
  await app.press('log.docx');
  await app.see('No app on this device can open this file.');
});

test('support can be contacted without a connection', async () => {
  const app = await openApp('/org/profile', { as: 'owner' });
  await app.see('Support');
  await act(async () => app.device.online(false));
  await app.press(/^Support/);
  await app.see('Need help right now?');
  await app.see('Reconnect to see this part.');
});

test.each([
  ['a user who cannot sign in', undefined, []],
  ['a user during onboarding', 'newcomer', ['Onboarding options', 'Get Help']],
  ['a suspended member', 'suspended', ['Help']],
  ['an affiliate without an organization', 'affiliate', ['Open profile', /^Support/]],
  ['a cashier', 'cashier', ['Support']],
] as const)('%s can reach support', async (_, as, way) => {
  const app = await openApp('/sign-in', { as });
  for (const step of way) await app.press(step);
  await app.see('Email Support');
});
