import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { AlertProvider } from './alert-provider';
import { confirm } from './confirm';

const ask = () => confirm({ title: 'Delete store?', message: 'It is gone for good.', confirmLabel: 'Delete' });

const press = (name: string) => fireEvent.press(screen.getByRole('button', { name }));

test('a question is answered once, and only its button means "yes"', async () => {
  await render(<AlertProvider />);
  let answers: Promise<boolean>[] = [];
  const askTwice = () =>
    act(async () => {
      answers = [ask(), ask()];
    });

  await askTwice();
  await press('Delete');
  expect(await Promise.all(answers)).toEqual([true, false]);
  expect(screen.queryByText('Delete store?')).toBeNull();

  await askTwice();
  await press('Cancel');
  expect(await Promise.all(answers)).toEqual([false, false]);
});

test('a question whose window was closed by Android can be asked again', async () => {
  const { unmount } = await render(<AlertProvider />);
  let answer: Promise<boolean> | undefined;
  const askAgain = () =>
    act(async () => {
      answer = ask();
    });
  await askAgain();
  // Android may close the window of an app in the background while its script goes on.
  await unmount();

  await render(<AlertProvider />);
  await askAgain();
  await press('Delete');
  expect(await answer).toBe(true);
});
