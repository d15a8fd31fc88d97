/*
 * Tests how typed days are formatted and parsed, then drives the real calendar through a field and
 * a range picker. `Expiry` and `Report` are small hosts that keep the value in state, so the tests
 * can read on screen what was confirmed. After each opening, `layOut` must run before a day is
 * pressed.
 */
import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';
import { PaperProvider } from 'react-native-paper';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { startOfDay, typedDay } from '@/core/formats/calendar-day';
import { buildTheme } from '@/design/theme/theme';
import { DateField } from './date-field';
import { DateRangePicker, type DayRange } from './date-picker';

/**
 * Given to the provider at the start, since no device measures the screen in a test.
 */
const metrics = { frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };

/** The calendar renders its months when it knows its size. */
async function layOut() {
  // Takes each view that listens for its layout, so the test needn't know which of them belongs to
  // the calendar.
  const room = screen.container.queryAll((view) => view.props.onLayout);
  for (const view of room) {
    await fireEvent(view, 'layout', { nativeEvent: { layout: { x: 0, y: 0, width: 360, height: 500 } } });
  }
}

/** Presses a day of May 2026. Months begin at 0. */
const pressDay = (day: number) => fireEvent.press(screen.getByTestId(`react-native-paper-dates-day-2026-4-${day}`));

/**
 * The calendar and the fields need the theme and the safe area from these providers.
 */
const draw = (content: React.ReactNode) =>
  render(
    <SafeAreaProvider initialMetrics={metrics}>
      <PaperProvider theme={buildTheme('light', 'indigo', 'teal')}>{content}</PaperProvider>
    </SafeAreaProvider>,
  );

test('hyphens are added while a day is typed, and February 30 is no day', () => {
  // Feeds one digit at a time to the text already formatted, as a keyboard would, so hyphens added
  // earlier are part of the next input.
  const shown = [...'20260509'].reduce((text, key) => typedDay(text + key), '');
  expect([shown, typedDay('2026-'), typedDay('2026-5-9')]).toEqual(['2026-05-09', '2026-', '2026-5-9']);
  // Days written day first are turned around once the year has four digits. "31/03/20" stays as it
  // is, because its year may still be being typed.
  expect(['31/03/2027', '31.03.2027', '31/03/20'].map(typedDay)).toEqual(['2027-03-31', '2027-03-31', '31/03/20']);
  // Local midnight, with May as month 4.
  expect(startOfDay('2026-05-09')).toEqual(new Date(2026, 4, 9));
  expect(['2026-02-30', '2026-5-9', '', null].map(startOfDay)).toEqual([undefined, undefined, undefined, undefined]);
});

function Expiry() {
  const [day, setDay] = useState('2026-05-09');
  return <DateField label="Expiry date" value={day} onChangeText={setDay} earliest="2026-05-05" />;
}

test('a day is picked from the calendar, within its limits', async () => {
  await draw(<Expiry />);
  await fireEvent.press(screen.getByLabelText('Pick a date'));
  await layOut();
  // The 4th lies one day before `earliest`, and the 21st is within the limits.
  await pressDay(4);
  await pressDay(21);
  await fireEvent.press(screen.getByText('Save'));
  expect(screen.getByLabelText('Expiry date').props.value).toBe('2026-05-21');
  // Save belongs to the dialog, so its absence shows that confirming has closed it.
  expect(screen.queryByText('Save')).toBeNull();
});

function Report() {
  const [isOpen, setIsOpen] = useState(false);
  const [range, setRange] = useState<DayRange>({ startDate: '2026-05-01', endDate: '2026-05-02' });
  return (
    <>
      <Text onPress={() => setIsOpen(true)}>Open</Text>
      <Text>{`${range.startDate} to ${range.endDate}`}</Text>
      <DateRangePicker visible={isOpen} onClose={() => setIsOpen(false)} value={range} onPick={setRange} />
    </>
  );
}

test('a range needs both ends, and a closed picker keeps its selection', async () => {
  await draw(<Report />);
  await fireEvent.press(screen.getByText('Open'));
  await layOut();
  // The range was complete, so this press starts a new one and leaves it without a last day.
  await pressDay(12);
  await fireEvent.press(screen.getByText('Save'));
  await fireEvent.press(screen.getByLabelText('Close'));
  // Save was disabled without a last day, so the confirmed range is still the old one.
  expect(screen.getByText('2026-05-01 to 2026-05-02')).toBeTruthy();

  await fireEvent.press(screen.getByText('Open'));
  await layOut();
  // Completes the range begun on the 12th before closing. Had that selection been lost, this press
  // would start a new range and Save would stay disabled.
  await pressDay(20);
  await fireEvent.press(screen.getByText('Save'));
  expect(screen.getByText('2026-05-12 to 2026-05-20')).toBeTruthy();
});
