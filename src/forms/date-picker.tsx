import { useResettableState } from '@/core/use-resettable-state';
import { DayDialog, DayRangeDialog } from './date-picker-dialogs';

/** The days that can be picked, both included. */
export interface DayLimits {
  earliest?: string;
  latest?: string;
}

export interface DayRange {
  startDate?: string;
  endDate?: string;
}

interface PickerProps<Value> extends DayLimits {
  visible: boolean;
  onClose: () => void;
  title?: string;
  value?: Value;
  /** Called with the confirmed value, before `onClose`. */
  onPick: (picked: Value) => void;
}

/** Keeps an unconfirmed selection for the next opening, unless the value has changed since. */
const useSelection = <Value,>(value: Value) => useResettableState(value, JSON.stringify(value));

/** Picks one day, such as "2026-05-09". The calendar is loaded when the first one opens. */
export function DatePicker({ visible, title = 'Select date', value = '', onPick, ...dialog }: PickerProps<string>) {
  const [day, select] = useSelection(value);
  const confirm = () => {
    onPick(day);
    dialog.onClose();
  };
  return visible ? <DayDialog {...dialog} title={title} value={day} onChange={select} onConfirm={confirm} /> : null;
}

/** Picks a first and a last day. */
export function DateRangePicker(props: PickerProps<DayRange>) {
  const { visible, title = 'Select period', value = {}, onPick, ...dialog } = props;
  const [range, select] = useSelection(value);
  const confirm = () => {
    onPick(range);
    dialog.onClose();
  };
  return visible ? (
    <DayRangeDialog {...dialog} title={title} value={range} onChange={select} onConfirm={confirm} />
  ) : null;
}
