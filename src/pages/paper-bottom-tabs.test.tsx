/*
 * Mounts the bar in a router with four routes and works it from outside, by presses and keyboard
 * events, reading back the tabs by role. The steps share one mounted router, so their order
 * counts: the refused press on "Me" is checked against "Sell", which the step before has opened.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { renderRouter } from 'expo-router/testing-library';
import { DeviceEventEmitter } from 'react-native';
import { PaperBottomTabs } from './paper-bottom-tabs';

/**
 * Counts its calls as well, so that a press which reached no listener can't pass for one that was
 * refused.
 */
const refuse = jest.fn((event: { preventDefault: () => void }) => event.preventDefault());
const Page = () => null;
const Layout = () => (
  <PaperBottomTabs screenOptions={{ headerShown: false }}>
    <PaperBottomTabs.Screen name="index" options={{ title: 'Home' }} />
    <PaperBottomTabs.Screen name="sell" options={{ title: 'Sell', tabBarBadge: 3 }} />
    <PaperBottomTabs.Screen name="store" options={{ title: 'Store', href: null }} />
    <PaperBottomTabs.Screen name="me" options={{ title: 'Me' }} listeners={{ tabPress: refuse }} />
  </PaperBottomTabs>
);

test('the tab bar leaves out hidden tabs, can be prevented from switching, and hides for the keyboard', async () => {
  const names = () => screen.queryAllByRole('tab').map((tab) => tab.props.accessibilityLabel);
  const press = (name: string) => fireEvent.press(screen.getByRole('tab', { name }));
  const open = () => screen.getByRole('tab', { selected: true });

  await renderRouter({ _layout: Layout, index: Page, sell: Page, store: Page, me: Page });
  expect(names()).toEqual(['Home', 'Sell', 'Me']);
  expect(screen.getByText('3')).toBeOnTheScreen();

  await press('Sell');
  expect(open()).toHaveAccessibleName('Sell');
  await press('Me');
  expect(refuse).toHaveBeenCalledTimes(1);
  expect(open()).toHaveAccessibleName('Sell');

  // No screen here sets `tabBarHideOnKeyboard`, so the bar leaves at this event only where
  // `Platform.OS` is 'android'.
  await act(async () => DeviceEventEmitter.emit('keyboardDidShow', {}));
  expect(names()).toEqual([]);
  await act(async () => DeviceEventEmitter.emit('keyboardDidHide', {}));
  expect(names()).toEqual(['Home', 'Sell', 'Me']);
});
