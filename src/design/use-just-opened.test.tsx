/*
 * Checks, on a fake clock and a small router, that a page counts as just opened after each kind of
 * navigation and settles afterwards.
 */
import { act, screen } from '@testing-library/react-native';
import { router } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';
import { useIsInView, useJustOpened } from './use-just-opened';

const Page = () => <Text>{useJustOpened(useIsInView()) ? 'just opened' : 'settled'}</Text>;

const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));
const isJustOpened = () => screen.queryByText('just opened') !== null;

test('a page counts as just opened for 300 ms after it shows, however it came into view', async () => {
  jest.useFakeTimers();
  await renderRouter({ index: Page, 'stores/[id]': Page }, { initialUrl: '/' });
  expect(isJustOpened()).toBe(true);
  // The empty move covers the first page; `setParams` changes the address while the same page
  // stays.
  for (const move of [
    () => {},
    () => router.push('./stores/1'),
    () => router.navigate('./2'),
    () => router.setParams({ id: '3' }),
    () => router.back(),
  ]) {
    await act(async () => move());
    expect(isJustOpened()).toBe(true);
    // The hook starts its timer only in an animation frame, so 16 ms are added to the 300.
    await pass(316);
    expect(isJustOpened()).toBe(false);
  }
  jest.useRealTimers();
});
