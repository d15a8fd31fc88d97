/*
 * Draws the full-screen calendar windows for one day and for a range. Both convert day strings to
 * dates for the calendar and back again on each press, and share a frame with a title, a close
 * button and Save. They hold no selection themselves: `onChange` reports each press, and
 * `onConfirm` tells the caller to accept what it has.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { ThemeProvider } from 'react-native-paper';
import { Calendar, en, registerTranslation } from 'react-native-paper-dates';
import { dayOf, startOfDay } from '@/core/formats/calendar-day';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { useTheme } from '@/design/theme/use-theme';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { ModalHeader } from '@/design/windows/modal-header';
import type { DayLimits, DayRange } from './date-picker';

// Runs when the module loads, so the texts for the calendars' `locale: 'en'` are there before the
// first one is drawn.
registerTranslation('en', en);

interface DialogProps {
  title: string;
  isComplete: boolean;
  /**
   * Tells what is still to be chosen, as a note in the footer. It may be false so that a condition
   * can be passed directly.
   */
  lacks?: string | false;
  onConfirm: () => void;
  onClose: () => void;
}

function CalendarDialog({
  title,
  isComplete,
  lacks,
  onConfirm,
  onClose,
  children,
}: DialogProps & { children: ReactNode }) {
  // Only the calendar gets the changed theme below; the header and the footer keep the normal one.
  const theme = useTheme();
  const { colors } = theme;
  // The calendar's head has the colour of the kit's sheets, which must match this page.
  const onThisSheet = {
    ...theme,
    colors: { ...colors, elevation: { ...colors.elevation, level3: colors.background } },
  };
  return (
    <KeyboardAwareModal
      visible
      animationType="slide"
      aria-label={title}
      onRequestClose={onClose}
      safeArea
      safeAreaEdges={['top']}
    >
      <ModalHeader title={title} onClose={onClose} />
      <View style={styles.calendar}>
        <ThemeProvider theme={onThisSheet}>{children}</ThemeProvider>
      </View>
      <PageFooter note={lacks}>
        <AppButton mode="contained" size="lg" disabled={!isComplete} onPress={onConfirm}>
          Save
        </AppButton>
      </PageFooter>
    </KeyboardAwareModal>
  );
}

/**
 * `value` is the selection in progress, not the confirmed one, and changes at each press.
 */
type Choice<Value> = DayLimits &
  Omit<DialogProps, 'isComplete' | 'lacks'> & { value: Value; onChange: (value: Value) => void };

/**
 * A limit that isn't given becomes undefined and leaves that side of the range open.
 */
const calendarOf = ({ earliest, latest }: DayLimits) => ({
  locale: 'en',
  validRange: { startDate: startOfDay(earliest), endDate: startOfDay(latest) },
});

/**
 * Passes a missing date on as undefined, as happens to the last day while a range is half chosen.
 */
const dayOrNone = (date?: Date) => date && dayOf(date);

export function DayDialog({ value, onChange, ...dialog }: Choice<string>) {
  // Text that is no full day, such as "2026-5-9", gives undefined: the calendar opens with nothing
  // chosen and Save stays disabled.
  const date = startOfDay(value);
  return (
    <CalendarDialog {...dialog} isComplete={date !== undefined}>
      <Calendar
        {...calendarOf(dialog)}
        mode="single"
        date={date}
        onChange={(picked) => onChange(dayOrNone(picked.date) ?? '')}
      />
    </CalendarDialog>
  );
}

export function DayRangeDialog({ value, onChange, ...dialog }: Choice<DayRange>) {
  const startDate = startOfDay(value.startDate);
  // Missing after the first press of a new range. The footer then asks for the last day, and Save
  // waits for it.
  const endDate = startOfDay(value.endDate);
  return (
    <CalendarDialog
      {...dialog}
      isComplete={startDate !== undefined && endDate !== undefined}
      lacks={startDate && !endDate && 'Choose the last day too.'}
    >
      <Calendar
        {...calendarOf(dialog)}
        mode="range"
        startDate={startDate}
        endDate={endDate}
        onChange={(picked) => onChange({ startDate: dayOrNone(picked.startDate), endDate: dayOrNone(picked.endDate) })}
      />
    </CalendarDialog>
  );
}

const styles = StyleSheet.create({ calendar: { flex: 1, width: '100%', maxWidth: 400, alignSelf: 'center' } });
