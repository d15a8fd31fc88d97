import { finishLastSignOut, finishOwedSignOut, rememberOwedSignOut } from './owed-sign-out';

test('whoever signs in while an owed sign-out runs waits for that one: a second could end their session', async () => {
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
