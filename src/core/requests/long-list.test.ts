import { readLongList } from './long-list';

test('long lists come one after the other, also after one that failed', async () => {
  const asked: string[] = [];
  const answers: ((reply: Response) => void)[] = [];
  globalThis.fetch = jest.fn((url) => {
    asked.push(new URL(String(url)).pathname);
    return new Promise<Response>((resolve) => answers.push(resolve));
  });
  const settle = () => new Promise((resolve) => setTimeout(resolve, 50));
  const names = readLongList(['names']).catch(() => 'failed');
  const customers = readLongList(['customers']);
  await settle();
  expect(asked).toEqual([expect.stringMatching(/names\/$/)]);
  answers[0]?.(Response.json({}, { status: 500 }));
  expect(await names).toBe('failed');
  await settle();
  answers[1]?.(Response.json([1]));
  expect(await customers).toEqual([1]);
});
