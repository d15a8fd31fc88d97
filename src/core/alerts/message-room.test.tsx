import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { BelowMessages, useMessagePlace, useMessagesAtTop } from './message-room';

function Place() {
  const { atTop, above } = useMessagePlace();
  return <Text testID="place">{atTop ? 'top' : above}</Text>;
}

function Dialog() {
  useMessagesAtTop(true);
  return null;
}

const page = ({ isInView = true, hasDialog = false }) => (
  <>
    <BelowMessages testID="footer" isInView={isInView} />
    <BelowMessages testID="tabs" />
    {hasDialog ? <Dialog /> : null}
    <Place />
  </>
);

test("messages don't cover the buttons at the bottom", async () => {
  await render(page({}));
  const layout = (height: number) => ({ nativeEvent: { layout: { height } } });
  await fireEvent(screen.getByTestId('footer'), 'layout', layout(81));
  await fireEvent(screen.getByTestId('tabs'), 'layout', layout(60));
  expect(screen.getByTestId('place')).toHaveTextContent('141');
  await screen.rerender(page({ hasDialog: true }));
  expect(screen.getByTestId('place')).toHaveTextContent('top');
  await screen.rerender(page({ isInView: false }));
  expect(screen.getByTestId('place')).toHaveTextContent('60');
});
