import { ApiError } from './api-error';
import { pathSegment, routeId } from './path-segment';
import { createRequestKeys } from './request-keys';
import { runSingleFlight } from './single-flight';

test('a path segment cannot lead elsewhere', () => {
  expect(['a/b', 12, '%2e%2e', 'Ọ'].map(pathSegment)).toEqual(['a%2Fb', '12', '%252e%252e', '%E1%BB%8C']);
  for (const value of ['', '.', '..', undefined, null, Number.NaN, ['1']]) {
    expect(() => pathSegment(value)).toThrow(expect.objectContaining({ status: 404 }));
  }
});

test('a route parameter is an id or 0', () => {
  expect(['12', 12, '012'].map(routeId)).toEqual([12, 12, 12]);
  expect(['', '0', '-1', '1.5', '1e3', 'abc', 1.5, undefined, ['1'], '9'.repeat(20)].map(routeId)).toEqual(
    Array(10).fill(0),
  );
});

test('a write keeps its key only while its outcome is unknown', () => {
  const keys = createRequestKeys();
  const body = { amount: 5 };
  const first = keys.keyFor('restock', body);
  for (const status of [undefined, 500, 502, 503, 504, 401, 403]) {
    keys.settle('restock', new ApiError('Nobody knows', { status }));
    expect(keys.keyFor('restock', { ...body })).toBe(first);
  }
  expect(keys.keyFor('transfer', body)).not.toBe(first);

  const changed = keys.keyFor('restock', { amount: 6 });
  expect(changed).not.toBe(first);
  keys.settle('restock', new ApiError('Refused', { status: 400 }));
  const afterRefusal = keys.keyFor('restock', { amount: 6 });
  expect(afterRefusal).not.toBe(changed);
  keys.settle('restock');
  expect(keys.keyFor('restock', { amount: 6 })).not.toBe(afterRefusal);
});

test('what was turned away at its first try is a new write the next time, unless an earlier try may have been booked', async () => {
  const { once } = createRequestKeys();
  const keys: (string | undefined)[] = [];
  for (const status of [403, undefined, 403, undefined]) {
    const send = async (headers: Record<string, string>) => {
      keys.push(headers['Idempotency-Key']);
      throw new ApiError('Not now', { status });
    };
    await expect(once('adjust', { amount: 5 }, send)).rejects.toThrow('Not now');
  }
  const [refused, lost] = keys;
  expect(refused).not.toBe(lost);
  expect(keys.slice(1)).toEqual([lost, lost, lost]);
});

test('a write that was under way when the app ended keeps its key for its user, and is sent as it was', async () => {
  const book = (batch: string) =>
    new Promise<unknown[]>((resolve) => {
      const send = async (headers: object, sent: object) => resolve([headers, sent]);
      const sending = { what: { amount: 5 }, isUnique: true };
      void createRequestKeys().once(
        'restock',
        { amount: 5, batch },
        (...given) => send(...given).then(neverAnswered),
        sending,
      );
    });
  const first = await book('A');
  expect(await book('B')).toEqual(first);
  // The next user of the phone books their own.
  await createRequestKeys().forget();
  expect(await book('C')).not.toEqual(first);
});

const neverAnswered = () => new Promise<void>(() => undefined);

test('the same again hours later is another write', () => {
  const now = jest.spyOn(Date, 'now').mockReturnValue(0);
  const keys = createRequestKeys();
  const first = keys.keyFor('restock', { amount: 5 });
  now.mockReturnValue(10 * 60_000);
  expect(keys.keyFor('restock', { amount: 5 })).toBe(first);
  now.mockReturnValue(3 * 60 * 60_000);
  expect(keys.keyFor('restock', { amount: 5 })).not.toBe(first);
  now.mockRestore();
});

test('callers share a running call, and a failure is not kept', async () => {
  const start = jest.fn().mockRejectedValueOnce(new Error('down')).mockResolvedValue('up');
  const both = await Promise.allSettled([runSingleFlight('key', start), runSingleFlight('key', start)]);
  expect(both.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  await expect(runSingleFlight('key', start)).resolves.toBe('up');
  expect(start).toHaveBeenCalledTimes(2);
});
