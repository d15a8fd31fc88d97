/*
 * Holds on to the function from `useLeavePage` and calls it once after its page was replaced and
 * once while the page is in front.
 */
import { act } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Text } from 'react-native';
import { openPage } from '@/testing/open-page';
import { useLeavePage } from './leave-page';

test("a write that ends after the user has left its page doesn't close the next page", async () => {
  let finish = () => {};
  const page = await openPage(() => {
    // Each render hands out its own function, so `finish` belongs to the page rendered last.
    finish = useLeavePage('/org/customers');
    return <Text>Saving</Text>;
  });
  await page.see('Saving');
  await act(async () => router.replace('/org/cart'));
  expect(page.path()).toBe('/org/cart');
  await act(async () => finish());
  expect(page.path()).toBe('/org/cart');

  await act(async () => router.replace('/page' as '/'));
  await page.see('Saving');
  // Nothing lies below after `replace`, so the fallback opens.
  await act(async () => finish());
  expect(page.path()).toBe('/org/customers');
});
