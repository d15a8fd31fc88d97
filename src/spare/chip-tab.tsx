/*
 * Keeps no state of its own: the marked choice comes from `selected`, and a new one goes to the
 * caller through `onSelect`.
 */
import { ChoiceChips } from '@/forms/choice-chips';

interface ChipTabProps<Value extends string> {
  options?: readonly { label: string; value: Value }[];
  selected?: Value;
  onSelect: (value: Value) => void;
}

/** Choices in one row, which scrolls sideways. */
export const ChipTab = <Value extends string>({ options = [], selected, onSelect }: ChipTabProps<Value>) => (
  <ChoiceChips inOneRow options={options} value={selected} onChange={onSelect} />
);
