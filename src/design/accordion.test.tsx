import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { Accordion } from './accordion';

test('a panel that is left to itself opens and closes; its header may do something else', async () => {
  const onPressHeader = jest.fn();
  await render(
    <Accordion title="Totals" defaultExpanded onPressHeader={onPressHeader}>
      <Text>Content</Text>
    </Accordion>,
  );
  await fireEvent.press(screen.getByText('Totals'));
  expect(onPressHeader).toHaveBeenCalled();
  expect(screen.getByText('Content')).toBeTruthy();
  await fireEvent.press(screen.getByLabelText('Collapse Totals'));
  expect(screen.queryByText('Content')).toBeNull();
});

test('a panel that its owner holds only asks', async () => {
  const onToggle = jest.fn();
  await render(
    <Accordion title="Totals" expanded={false} onToggle={onToggle}>
      <Text>Content</Text>
    </Accordion>,
  );
  await fireEvent.press(screen.getByText('Totals'));
  expect(onToggle).toHaveBeenCalledWith(true);
  expect(screen.queryByText('Content')).toBeNull();
});
