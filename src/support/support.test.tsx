import { screen, waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';

const PAGE = '/org/support';
const SENT = 'Your support request was sent. We will follow up soon.';

type Opened = Awaited<ReturnType<typeof openApp>>;

const pdf = (name: string) => new File([name], name, { type: 'application/pdf' });

async function fillIn({ type }: Opened, message = ' The printer stays silent. ') {
  await type('Subject', 'No receipt');
  await type('Message', message);
}

const requestsOf = ({ backend }: Opened) =>
  backend.data.supportRequests.filter(({ subject }) => subject === 'No receipt');

test('a request without an answer is looked up, and its files follow', async () => {
  const backend = createBackend();
  const app = await openApp(PAGE, { as: 'owner', backend });
  await fillIn(app);
  app.device.pickFile(pdf('log.pdf'));
  await app.press('Add file');
  await app.see('log.pdf');
  backend.setFaults([{ method: 'POST', path: '/support/requests/', drop: 'reply', times: 1 }]);
  await app.doubleTap('Submit request');
  await app.see(SENT);
  expect(requestsOf(app)).toMatchObject([{ message: 'The printer stays silent.', organization_id: 11, store_id: 101 }]);
  expect(backend.data.supportFiles.all()).toMatchObject([{ filename: 'log.pdf', comment_id: null }]);
  await waitFor(() => expect(screen.getByLabelText('Subject').props.value).toBe(''));
  expect(screen.queryByText('log.pdf')).toBeNull();
});
