/*
 * Checks that the form's inputs and buttons react to the user normally, but not while their form
 * is being sent. The same controls are drawn in both states and share one mock, so a single count
 * of its calls covers them all.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { PaperProvider } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { CheckRow } from '@/design/buttons/check-box';
import { IconButton } from '@/design/buttons/icon-button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { buildTheme } from '@/design/theme/theme';
import { ChoiceChips } from './choice-chips';
import { DateField } from './date-field';
import { ListInput } from './list-input';
import { NumberInput } from './number-input';
import { QuantityInput } from './quantity-input';

test.each([false, true])('fields are disabled while their form is being sent: %s', async (isSending) => {
  const take = jest.fn();
  await render(
    <PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>
      <DisabledWhileSending isSending={isSending}>
        <NumberInput label="Price" value="5" onChangeText={take} />
        <QuantityInput name="units" label="Units" style="minimal" data={{ units: 5 }} onChange={take} />
        <ChoiceChips options={[{ value: 'cash', label: 'Cash' }]} onChange={take} />
        <CheckRow label="Agreed" checked={false} onChange={take} />
        <ListInput items={[{ name: 'dry', title: 'Dry run' }]} data={{ dry: true }} onChange={take} />
        <AppButton onPress={take}>Take all</AppButton>
        <IconButton icon="barcode-scan" accessibilityLabel="Scan" onPress={take} />
        <DateField label="Expiry date" value="" onChangeText={take} />
      </DisabledWhileSending>
    </PaperProvider>,
  );
  // Each event below should reach `take` once if the controls are enabled.
  await fireEvent.changeText(screen.getByLabelText('Price'), '2');
  await fireEvent.changeText(screen.getByLabelText('Units'), '2');
  await fireEvent(screen.getByLabelText('Dry run'), 'valueChange', false);
  await fireEvent.press(screen.getByLabelText('More Units'));
  for (const name of ['Cash', 'Agreed', 'Take all']) await fireEvent.press(screen.getByText(name));
  await fireEvent.press(screen.getByLabelText('Scan'));
  // Two changed texts, one switch, "More Units", three presses by text and "Scan" make 8. A
  // control that stays active during sending, or one that reports twice, breaks the count.
  expect(take).toHaveBeenCalledTimes(isSending ? 0 : 8);
  // Tested apart from the count, since opening the picker shows up as its "Save" button and not as
  // a call of `take`.
  await fireEvent.press(screen.getByLabelText('Pick a date'));
  expect(screen.queryAllByText('Save')).toHaveLength(isSending ? 0 : 1);
});
