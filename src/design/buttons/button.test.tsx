import { fireEvent, render, screen } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import { buildTheme } from '@/design/theme/theme';
import { Button } from './button';

const theme = buildTheme('light', 'indigo', 'teal');

test("styles of a page don't change the standard button", async () => {
  const onPress = jest.fn();
  await render(
    <PaperProvider theme={theme}>
      <Button mode="elevated" buttonColor="red" textColor="red" compact style={{ margin: 40 }} onPress={onPress}>
        Pay
      </Button>
    </PaperProvider>,
  );
  const button = screen.getByRole('button', { name: 'Pay' });
  expect(button).toHaveStyle({ backgroundColor: theme.colors.primary, minHeight: 40 });
  expect(button).not.toHaveStyle({ margin: 40 });
  expect(screen.getByText('Pay')).toHaveStyle({ color: theme.colors.onPrimary });
  await fireEvent.press(button);
  expect(onPress).toHaveBeenCalledWith();
});
