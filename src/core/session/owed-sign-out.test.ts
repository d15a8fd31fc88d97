import { finishLastSignOut, finishOwedSignOut, rememberOwedSignOut } from './owed-sign-out';

test('a sign-in waits for an unfinished sign-out, and never starts a second one', async () => {
  await rememberOwedSignOut();
  let answer = () => {};
  const signOut = jest.fn(
    () =>
      new Promise<void>((resolve) => {
        answer = resolve;
      }),
  );
  const calls = [finishOwedSignOut(signOut), finishLastSignOut(signOut)];
  await new Promise((resolve) => setTimeout(resolve, 20));
  answer();
  expect(await Promise.all(calls)).toEqual([true, true]);
  expect(signOut).toHaveBeenCalledTimes(1);
  expect(await finishLastSignOut(signOut)).toBe(false);
});
