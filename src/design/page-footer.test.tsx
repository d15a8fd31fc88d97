import { act, fireEvent, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { PageFooter } from './page-footer';

const onPress = jest.fn();

const Page = () => (
  <PageFooter>
    <Text onPress={onPress}>Continue</Text>
  </PageFooter>
);

/** How many presses get through to the button on the page in view. */
async function presses() {
  onPress.mockClear();
  await fireEvent.press(screen.getByText('Continue'));
  return onPress.mock.calls.length;
}
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));
const go = (move: () => void) => act(async () => move());

test('the second half of a double tap presses nothing on the page that the first has opened', async () => {
  jest.useFakeTimers();
  await renderRouter({ index: Page, 'stores/[id]': Page }, { initialUrl: '/' });
  expect(await presses()).toBe(0);
  await pass(300);
  expect(await presses()).toBe(1);

  for (const move of [
    () => router.push('/stores/1'),
    () => router.navigate('/stores/2'),
    () => router.setParams({ id: '3' }),
    () => router.back(),
  ]) {
    await go(move);
    expect(await presses()).toBe(0);
    await pass(300);
    expect(await presses()).toBe(1);
  }
  jest.useRealTimers();
});
