import { toPage } from './paging';
import { pathSegment, routeId } from './path-segment';
import { runSingleFlight } from './single-flight';

test("a path segment can't change the path", () => {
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

test('the length of a list has two possible names, or is unknown', () => {
  const replies = [{ total: 7 }, { count: 7 }, { total: null, count: 7 }, { results: [] }, [1, 2]];
  expect(replies.map((reply) => toPage(reply).count)).toEqual([7, 7, 7, undefined, 2]);
});

test('callers share a running call, but not an earlier failure', async () => {
  const start = jest.fn().mockRejectedValueOnce(new Error('down')).mockResolvedValue('up');
  const both = await Promise.allSettled([runSingleFlight('key', start), runSingleFlight('key', start)]);
  expect(both.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  await expect(runSingleFlight('key', start)).resolves.toBe('up');
  expect(start).toHaveBeenCalledTimes(2);
});
