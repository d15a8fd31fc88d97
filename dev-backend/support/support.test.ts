/** @jest-environment node */
import type { SupportRequest } from '@/records/support';
import { createBackend } from '../backend';
import { multipart, signedIn } from '../testing';

/**
 * Each test signs in afresh and reaches this path through the API, so sessions, access checks and
 * stored data are all exercised together.
 */
const LIST = '/support/requests/';
/**
 * Milliseconds added to the real time. The clock passed to the backend reads this variable at each
 * call, so raising it moves the backend forward without fake timers.
 */
let ahead = 0;
const backend = createBackend({ clock: () => Date.now() + ahead });
beforeEach(() => {
  ahead = 0;
  backend.reset();
});

const draft = { category: 'bug', priority: 'high', subject: 'No receipt', message: 'The printer stays silent.' };
const file = (name: string) => new File(['content'], name, { type: 'text/plain' });

test('the team answers a moment after a request and each reply, unread until somebody opens it', async () => {
  const manager = signedIn(backend, 'manager');
  const { id } = (await manager.call('POST', LIST, draft)).body;
  const listed = async (): Promise<SupportRequest> => (await manager.call('GET', LIST)).body.results[0];
  expect(await listed()).toMatchObject({ id, status: 'new', has_unread_replies: false, comments: [] });

  // One answer is expected in the first round, for the request itself. The reply posted at the end
  // of that round earns the second, so the next round expects two.
  for (const answers of [1, 2]) {
    ahead += 60_000;
    expect(await listed()).toMatchObject({ status: 'in_progress', has_unread_replies: true });
    const { comments } = (await manager.call('GET', `${LIST}${id}/`)).body;
    expect(comments.filter((comment: { is_admin_reply: boolean }) => comment.is_admin_reply)).toHaveLength(answers);
    // Fetching the single request above is what marks it as read. Listing alone leaves the flag,
    // as the check before it shows.
    expect(await listed()).toMatchObject({ has_unread_replies: false });
    await manager.call('POST', `${LIST}${id}/comments/`, { message: 'It is the black one.' });
  }
});

test('a file belongs to the request or to one reply, and other users cannot see it', async () => {
  const cashier = signedIn(backend, 'cashier');
  const { id } = (await cashier.call('POST', LIST, draft)).body;
  const reply = (await cashier.call('POST', `${LIST}${id}/comments/`, { message: 'See here.' })).body;
  const files = `${LIST}${id}/attachments/`;
  const { body: own } = await cashier.call('POST', files, multipart({ file: file('a.txt') }));
  // Multipart fields travel as text, so the numeric id of the reply is turned into a string here
  // and comes back as a number below.
  await cashier.call('POST', files, multipart({ file: file('b.txt'), comment_id: String(reply.id) }));

  const request: SupportRequest = (await cashier.call('GET', `${LIST}${id}/`)).body;
  // The size 7 is the length of the word "content". The list on the request holds both files,
  // while the reply shows just its own.
  expect(request.attachments).toMatchObject([
    { filename: 'a.txt', comment_id: null, file_size: 7 },
    { filename: 'b.txt', comment_id: reply.id },
  ]);
  expect(request.comments).toMatchObject([{ attachments: [{ filename: 'b.txt' }], user: { first_name: 'Samuel' } }]);
  expect((await cashier.call('GET', `/media/${own.file}`)).body).toBe('content');

  const owner = signedIn(backend, 'owner');
  expect((await owner.call('GET', `${LIST}${id}/`)).status).toBe(404);
  // The owner has posted nothing in this test, so the search must find a request that is there
  // after a reset. Its words match in any place: "receipt" and "printer" are not neighbours in
  // that order in the draft either.
  const [theirs] = (await owner.call('GET', `${LIST}?search=receipt%20printer`)).body.results;
  // The reply id is real but belongs to the cashier’s request, so it can’t be used on a request of
  // the owner.
  const taken = multipart({ file: file('c.txt'), comment_id: String(reply.id) });
  expect((await owner.call('POST', `${LIST}${theirs.id}/attachments/`, taken)).status).toBe(400);
});
