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

test('a second press does nothing until the first one has succeeded or failed', async () => {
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

test('a press does nothing before the result of the first one is on screen', async () => {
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

test('with `hold`, the user can press again only after a failure', async () => {
  const handler = jest.fn().mockResolvedValueOnce(false).mockResolvedValue('saved');
  const { result } = await renderHook(() => useSingleAction(handler, { hold: true }));
  for (let press = 0; press < 3; press++) await act(async () => void (await result.current[0]()));
  expect(handler).toHaveBeenCalledTimes(2);
});
