import { ApiError, failureText, formatApiErrorDetail, isNoReply, readBeforeWrite, toApiError } from './api-error';

test.each([
  ['nothing', null, 'Request failed'],
  ['a text', '  Closed today. ', 'Closed today.'],
  ['a number', 5, 'Request failed'],
  ['an empty detail beside a message', { detail: null, message: 'Hidden' }, 'Request failed'],
  ['a list of details', { detail: ['No stock.', ' ', 'Try later.'] }, 'No stock. Try later.'],
  ['a message before an error', { error: 'B', message: 'A' }, 'A'],
  ['a refused form', { name: ['Too long.'], price: ['Required.', 'Above zero.'] }, 'Too long. Required. Above zero.'],
  ['nested records only', { items: { 0: { name: 'Required.' } } }, 'Request failed'],
])('the message of %s', (_, body, expected) => {
  expect(formatApiErrorDetail(body)).toBe(expected);
});

function clientFailure(status?: number, data?: unknown) {
  const config = { headers: { 'X-Session-Token': 'very-secret' } };
  const response = status ? { status, data, config } : undefined;
  return Object.assign(new Error('Went wrong'), { config, response });
}

test("an HTTP client's error keeps its message and loses its session headers", () => {
  const refused = toApiError(clientFailure(400, { detail: 'No.' }));
  expect(refused).toMatchObject({ message: 'No.', status: 400, data: { detail: 'No.' } });
  expect(toApiError(clientFailure(503, { detail: 'Down' })).message).toContain('temporarily unavailable');

  const lost = toApiError(clientFailure(), 'Fall-back');
  expect(lost.message).toBe('Went wrong');
  expect([refused, lost].map(isNoReply)).toEqual([false, true]);
  for (const { cause } of [refused, lost]) {
    expect(cause).toBeInstanceOf(Error);
    expect(JSON.stringify(cause)).not.toContain('very-secret');
  }
});

test('other errors stay as they are', () => {
  const own = new ApiError('Own', { status: 409 });
  expect(toApiError(own)).toBe(own);
  const failure = new TypeError('Odd');
  expect(toApiError(failure)).toMatchObject({ message: 'Odd', cause: failure });
  expect(toApiError('text', 'Fall-back').message).toBe('Fall-back');
});

test("a programming error doesn't show its technical message to the user", () => {
  const mistake = new TypeError("Cannot read properties of null (reading 'id')");
  expect(failureText(mistake, 'Not saved.')).toBe('Not saved.');
  expect(failureText(new Error('This is in use.'), 'Not saved.')).toBe('This is in use.');
});

test.each([
  [400, 'Out of stock.', 'Out of stock. Nothing was sent.'],
  [500, 'Out of stock.', 'Out of stock. Nothing was sent.'],
  [502, 'No answer came, so this may or may not have been saved. Check before you try again.', /Nothing was sent\.$/],
  [undefined, /^No answer came/, /Nothing was sent\.$/],
])('the messages after status %s, for a write and for a read before a write', async (status, write, read) => {
  const error = new ApiError('Out of stock.', { status });
  expect(failureText(error, '')).toMatch(write);
  expect(failureText(await readBeforeWrite(Promise.reject(error)).catch((failure) => failure), '')).toMatch(read);
});
