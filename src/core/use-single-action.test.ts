import { act, renderHook } from '@testing-library/react-native';
import { useSingleAction } from './use-single-action';

function pending() {
  let settle = { resolve: (_: unknown) => {}, reject: (_: unknown) => {} };
  const handler = jest.fn(
    () =>
      new Promise((resolve, reject) => {
        settle = { resolve, reject };
      }),
  );
  return { handler, resolve: (value?: unknown) => settle.resolve(value), reject: (e: unknown) => settle.reject(e) };
}

test('a second press does nothing until the first has ended, well or badly', async () => {
  const work = pending();
  const { result } = await renderHook(() => useSingleAction(work.handler));
  const [press] = result.current;
  let first: Promise<unknown> = Promise.resolve();
  await act(async () => {
    first = press();
    press();
  });
  expect(work.handler).toHaveBeenCalledTimes(1);
  expect(result.current[1]).toBe(true);

  await act(async () => {
    work.reject(new Error('refused'));
    await expect(first).rejects.toThrow('refused');
  });
  expect(result.current[1]).toBe(false);
  await act(async () => {
    press();
  });
  expect(work.handler).toHaveBeenCalledTimes(2);
});

test('a press that comes before the end of the first was drawn does nothing', async () => {
  const handler = jest.fn().mockResolvedValue('saved');
  const { result } = await renderHook(() => useSingleAction(handler));
  const [press] = result.current;
  // Both presses come before the next render.
  await act(async () => {
    await press();
    await press();
  });
  expect(handler).toHaveBeenCalledTimes(1);
  await act(async () => void (await press()));
  expect(handler).toHaveBeenCalledTimes(2);
});

test('with hold only a failure opens the way for another press', async () => {
  const handler = jest.fn().mockResolvedValueOnce(false).mockResolvedValue('saved');
  const { result } = await renderHook(() => useSingleAction(handler, { hold: true }));
  for (let press = 0; press < 3; press++) await act(async () => void (await result.current[0]()));
  expect(handler).toHaveBeenCalledTimes(2);
});
