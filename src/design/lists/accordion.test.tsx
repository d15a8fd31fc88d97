/*
 * Checks who holds the panel's open state, the panel itself or the caller through `expanded`, by
 * what is on screen after a press.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { Accordion } from './accordion';

test('a panel without `open` has its own state, and its header can have another action', async () => {
  const onPressHeader = jest.fn();
  await render(
    <Accordion title="Totals" defaultExpanded onPressHeader={onPressHeader}>
      <Text>Content</Text>
    </Accordion>,
  );
  // The panel starts open, so the content must still be there after this press: `onPressHeader`
  // runs instead of the toggle.
  await fireEvent.press(screen.getByText('Totals'));
  expect(onPressHeader).toHaveBeenCalled();
  expect(screen.getByText('Content')).toBeTruthy();
  // With `onPressHeader` set, the chevron is a button of its own, and its label says "Collapse"
  // while the panel is open.
  await fireEvent.press(screen.getByLabelText('Collapse Totals'));
  expect(screen.queryByText('Content')).toBeNull();
});

test('a panel with `open` only reports presses', async () => {
  const onToggle = jest.fn();
  await render(
    <Accordion title="Totals" expanded={false} onToggle={onToggle}>
      <Text>Content</Text>
    </Accordion>,
  );
  // The toggle reports the opposite of `expanded`, so false gives true, but the content stays
  // hidden until the caller passes a new value.
  await fireEvent.press(screen.getByText('Totals'));
  expect(onToggle).toHaveBeenCalledWith(true);
  expect(screen.queryByText('Content')).toBeNull();
});
