/*
 * Joins a closed `SelectBox` to a full-screen sheet through one draft. The committed value stays
 * with the caller, while `useSelectDraft` holds what is being picked and gets `onChange` to report
 * it. Options are normalized for the box to find labels, and again for the sheet while it is open.
 * Removing a chip goes through the draft too, even though the sheet is closed.
 */
import type { ReactElement, ReactNode } from 'react';
import { FieldFrame, useFieldNote } from './field-frame';
import { type FieldProps, titleOf } from './field-props';
import type { OptionRowProps } from './option-row';
import { SelectBox } from './select-box';
import { SelectListSheet } from './select-list-sheet';
import {
  type FieldOption,
  isLong,
  isSameValue,
  isWaitingFor,
  normalizeOptions,
  type OptionKeys,
  type OptionProps,
  type OptionValue,
  toValues,
} from './select-options';
import { foldableKeys, useSelectDraft } from './use-select-draft';

export interface SelectListFieldProps extends FieldProps, OptionKeys, OptionProps {
  /**
   * Null, undefined and an empty text mean no choice, but 0 is a choice.
   */
  value?: OptionValue | OptionValue[] | null;
  /** Gets the list of values in multiple mode, else the one value or null. */
  // biome-ignore lint/suspicious/noExplicitAny: the mode decides what comes, and each caller knows its own
  onChange: (value: any) => void;
  multiple?: boolean;
  isMultiple?: boolean;
  modalTitle?: string;
  searchable?: boolean;
  searchPlaceholder?: string;
  autoFocusSearch?: boolean;
  /**
   * Lets a section that has a value be picked from its own header.
   */
  parentSelectable?: boolean;
  showSectionTitles?: boolean;
  collapsible?: boolean;
  defaultCollapsed?: boolean;
  /**
   * Headers stick unless this is exactly false.
   */
  stickySectionHeaders?: boolean;
  collapseAllLabel?: string;
  expandAllLabel?: string;
  minSelected?: number;
  maxSelected?: number;
  /**
   * Hides the clear button as well, since both stand in one group.
   */
  hideSelectAll?: boolean;
  selectAllLabel?: string;
  clearAllLabel?: string;
  confirmLabel?: string;
  cancelLabel?: string;
  /**
   * Left out, it is true in single mode and false in multiple mode.
   */
  closeOnSelect?: boolean;
  emptyMessage?: string;
  loading?: boolean;
  renderItem?: (row: OptionRowProps) => ReactElement;
  renderChip?: (option: FieldOption, remove: () => void) => ReactNode;
  chipRemovable?: boolean;
  listHeaderComponent?: ReactElement;
  listFooterComponent?: ReactElement;
  testID?: string;
}

/** Picks from a list that fills the screen, flat or in sections. */
export function SelectListField(props: SelectListFieldProps) {
  const { options, value, onChange, placeholder = 'Select an option', chipRemovable = true, disabled } = props;
  const title = titleOf(props);
  // `multiple` wins when both are given: `multiple={false}` with `isMultiple` gives single mode.
  const isMultiple = props.multiple ?? props.isMultiple ?? false;
  const committed = toValues(value);
  // Calls an options function only when the list opens or something is chosen: its table may be large.
  const isNeeded = typeof options !== 'function' || committed.length > 0;
  // `props` also serves as the `OptionKeys`, so `optionLabel` and its like apply here.
  const known = normalizeOptions(isNeeded ? options : [], props);

  const { required, error, errorMessage, helperText } = props;
  // The frame and `useFieldNote` get the same object, so the note shown and the one described to
  // screen readers rest on the same input.
  const note = { required, error, errorMessage, helperText, fallback: 'This field is required' };
  const { noteId, described } = useFieldNote(note);
  const draft = useSelectDraft({
    isMultiple,
    committed,
    minSelected: props.minSelected,
    maxSelected: props.maxSelected,
    closeOnSelect: props.closeOnSelect ?? !isMultiple,
    onChange,
  });
  // Reads the options afresh, because `known` is empty while a function has not been called. A
  // flat list has nothing to fold, so it opens with an empty list of keys.
  const open = () => {
    const { sections } = normalizeOptions(options, props);
    draft.open(props.defaultCollapsed && sections ? foldableKeys(sections, committed) : []);
  };

  // A section with a value is an option, too.
  const all: FieldOption[] =
    known.sections?.flatMap(({ title: label, value: own, icon, data }) =>
      own === undefined ? data : [{ label, value: own, icon }, ...data],
    ) ?? known.options;
  // Follows the order of the values, not of the options. A value without a matching option is
  // missing from the box but stays in `committed`.
  const chosen = committed.flatMap((wanted) => all.find((option) => isSameValue(option.value, wanted)) ?? []);

  return (
    <FieldFrame {...note} title={title} size={props.size} noteId={noteId}>
      <SelectBox
        chosen={chosen}
        placeholder={placeholder}
        isMultiple={isMultiple}
        size={props.size}
        variant={props.variant}
        disabled={disabled}
        loading={props.loading || isWaitingFor(props.query)}
        error={error}
        described={described}
        title={title}
        onPress={open}
        onRemove={chipRemovable ? (option) => draft.remove(option.value) : undefined}
        renderChip={props.renderChip}
      />
      {draft.isOpen ? (
        <SelectListSheet
          {...props}
          {...normalizeOptions(options, props)}
          heading={placeholder || props.modalTitle || title || ''}
          isSearchable={props.searchable ?? isLong(options)}
          isMultiple={isMultiple}
          draft={draft}
        />
      ) : null}
    </FieldFrame>
  );
}
