/*
 * Shows the open list of `SelectListField`, flat or in sections, and edits only the draft. Search
 * text and folded sections turn the options into one flat array of rows, in which a header is a
 * row like any option, so that a single `FlashList` can draw them. Presses go back to the draft,
 * which redraws the rows. The header, the back action and Cancel all end in `draft.close`, while
 * Done calls `draft.done`.
 */
import { FlashList } from '@shopify/flash-list';
import { StyleSheet, View } from 'react-native';
import { Divider, Icon, IconButton, Text } from 'react-native-paper';
import { AppButton } from '@/design/buttons/button';
import { Touchable } from '@/design/buttons/touchable';
import { PageFooter } from '@/design/page/page-footer';
import { useTheme } from '@/design/theme/use-theme';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { ModalHeader } from '@/design/windows/modal-header';
import { InsteadOfOptions, OptionsLoading } from './instead-of-options';
import { DefaultOptionRow } from './option-row';
import { OptionsSearch } from './options-search';
import type { SelectListFieldProps } from './select-list-field';
import {
  type FieldOption,
  includesValue,
  type SelectSection,
  searchOptions,
  searchSections,
  sectionKey,
} from './select-options';
import { foldableKeys, type useSelectDraft } from './use-select-draft';

type SheetProps = Omit<SelectListFieldProps, 'options'> & {
  heading: string;
  options: FieldOption[];
  /**
   * Null means a flat list; then `options` supplies the rows.
   */
  sections: SelectSection[] | null;
  isSearchable: boolean;
  isMultiple: boolean;
  draft: ReturnType<typeof useSelectDraft>;
};

/**
 * Told apart by whether `section` is present, so an option row must never carry that key.
 */
type Row = { key: string; section: SelectSection } | { key: string; option: FieldOption };

export function SelectListSheet({ heading, options, sections, isSearchable, isMultiple, draft, ...props }: SheetProps) {
  const { colors } = useTheme();
  const { collapsible = true, showSectionTitles = true, parentSelectable = false, renderItem } = props;
  const isSearching = draft.search.trim() !== '';
  // Stays null for a flat list, and the code below chooses its branch by that.
  const shownSections = sections && searchSections(sections, draft.search);
  const shownOptions = sections ? [] : searchOptions(options, draft.search);
  // A search overrides folding, otherwise a match could sit unseen in a folded section. The folded
  // keys themselves are left alone.
  const isFolded = (section: SelectSection) => collapsible && !isSearching && draft.collapsed.has(sectionKey(section));

  // The section and the index keep keys apart when a value occurs twice: option 7 at the top of
  // section `food` gets `food/7/0`, and in a flat list `/7/0`.
  const optionRow = (option: FieldOption, index: number, of = ''): Row => ({
    key: `${of}/${option.value}/${index}`,
    option,
  });
  // Each header comes right before its own options, and a folded section adds its header alone.
  const rows: Row[] = shownSections
    ? shownSections.flatMap((section) => [
        ...(showSectionTitles ? [{ key: sectionKey(section), section }] : []),
        ...(isFolded(section) ? [] : section.data.map((option, i) => optionRow(option, i, sectionKey(section)))),
      ])
    : shownOptions.map((option, i) => optionRow(option, i));

  // What "Select all" covers: whatever the search leaves, including options in folded sections,
  // which have no row. A section's own value counts only if its header can be picked.
  const candidates = shownSections
    ? shownSections.flatMap(({ value, disabled, data }) =>
        parentSelectable && value !== undefined ? [{ value, disabled }, ...data] : data,
      )
    : shownOptions;

  // Selection is read from the draft, not from the committed value. The list gets the draft as
  // `extraData`, without which rows already drawn would not show a new choice.
  const drawOption = (item: FieldOption, isParent = false) => {
    const row = {
      item,
      isParent,
      isMultiple,
      isSelected: includesValue(draft.draft, item.value),
      onPress: () => draft.press(item),
    };
    return renderItem?.(row) ?? <DefaultOptionRow {...row} />;
  };

  const drawHeader = (section: SelectSection) => {
    // There is nothing to fold in an empty section, and during a search every section is open
    // anyway.
    const canFold = collapsible && section.data.length > 0 && !isSearching;
    const chevron = isFolded(section) ? 'chevron-right' : 'chevron-down';
    const toggle = () => draft.toggleSection(section);
    const { title, value, icon, disabled } = section;
    // Here a press on the row picks the section, so folding needs a button of its own. Without
    // one, an empty view of the same size keeps the titles in line.
    if (parentSelectable && value !== undefined) {
      return (
        <View style={[styles.parent, { backgroundColor: colors.background }]}>
          {canFold ? (
            <IconButton
              icon={chevron}
              size={20}
              onPress={toggle}
              accessibilityLabel={`Fold ${title}`}
              style={styles.fold}
            />
          ) : (
            <View style={styles.fold} />
          )}
          <View style={styles.fill}>{drawOption({ label: title, value, icon, disabled }, true)}</View>
        </View>
      );
    }
    // This header has no value to pick, so its whole width folds the section.
    return (
      <Touchable
        disabled={!canFold}
        aria-expanded={!isFolded(section)}
        onPress={toggle}
        style={[styles.header, { backgroundColor: colors.background }]}
      >
        <Text variant="titleMedium">{title}</Text>
        {canFold ? <Icon source={chevron} size={20} /> : null}
      </Touchable>
    );
  };

  // Options are indented only while some shown header has the fold column beside it.
  const hasParents = parentSelectable && shownSections?.some(({ value }) => value !== undefined);
  // Taken from all sections, not just the found ones; the button that uses it is hidden during a
  // search.
  const foldable = sections ? foldableKeys(sections, draft.draft) : [];
  const hasFoldToggle = collapsible && showSectionTitles && !isSearching && sections?.some(({ data }) => data.length);
  // Also true when `foldable` is empty, as `every` is for an empty list.
  const isAllFolded = foldable.every((key) => draft.collapsed.has(key));
  const hasSelectAll = isMultiple && !props.hideSelectAll;
  const hasActions = hasFoldToggle || hasSelectAll;
  // Positions in `rows`, so they must come from the same array the list gets. With a folded
  // section followed by an open one of three options, the rows are two headers and three options,
  // which gives [0, 1].
  const headerIndices = rows.flatMap((row, index) => ('section' in row ? [index] : []));

  return (
    <KeyboardAwareModal
      visible
      animationType="slide"
      onRequestClose={draft.close}
      safeArea
      safeAreaEdges={isMultiple ? ['top'] : undefined}
    >
      <ModalHeader title={heading} onClose={draft.close} />
      {isSearchable ? (
        <OptionsSearch
          text={draft.search}
          onChange={draft.setSearch}
          placeholder={props.searchPlaceholder}
          autoFocus={props.autoFocusSearch}
        />
      ) : null}
      {hasActions ? (
        <View style={[styles.actions, !hasFoldToggle && styles.atEnd]}>
          {hasFoldToggle ? (
            <AppButton
              size="xs"
              mode="outlined"
              icon={isAllFolded ? 'expand-all' : 'collapse-all'}
              onPress={() => {
                // Keeps sections that are folded but not in `foldable`. With a and c folded and a
                // and b foldable, collapsing gives a, b and c; expanding empties the set.
                const kept = [...draft.collapsed].filter((key) => !foldable.includes(key));
                draft.setCollapsed(new Set(isAllFolded ? [] : [...foldable, ...kept]));
              }}
            >
              {isAllFolded ? (props.expandAllLabel ?? 'Expand all') : (props.collapseAllLabel ?? 'Collapse all')}
            </AppButton>
          ) : null}
          {hasSelectAll ? (
            <View style={styles.selects}>
              <AppButton size="xs" mode="outlined" icon="close" onPress={() => draft.setDraft([])}>
                {props.clearAllLabel ?? 'Clear all'}
              </AppButton>
              <AppButton size="xs" mode="contained" icon="check" onPress={() => draft.selectAll(candidates)}>
                {props.selectAllLabel ?? 'Select all'}
              </AppButton>
            </View>
          ) : null}
        </View>
      ) : null}
      {isSearchable || hasActions ? <Divider /> : null}
      <View style={styles.fill}>
        {props.loading ? (
          <OptionsLoading />
        ) : (
          <FlashList
            data={rows}
            extraData={draft.draft}
            keyExtractor={({ key }) => key}
            getItemType={(row) => ('section' in row ? 'section' : 'option')}
            renderItem={({ item: row }) =>
              'section' in row ? (
                drawHeader(row.section)
              ) : (
                <View style={hasParents && styles.besideFold}>{drawOption(row.option)}</View>
              )
            }
            stickyHeaderIndices={props.stickySectionHeaders === false ? undefined : headerIndices}
            keyboardShouldPersistTaps="handled"
            ListHeaderComponent={props.listHeaderComponent}
            ListFooterComponent={props.listFooterComponent}
            ListEmptyComponent={
              <InsteadOfOptions query={props.query} emptyMessage={props.emptyMessage ?? 'No options found'} />
            }
          />
        )}
      </View>
      {isMultiple ? (
        <PageFooter>
          <View style={styles.footer}>
            <AppButton mode="outlined" size="lg" onPress={draft.close} style={styles.fill}>
              {props.cancelLabel ?? 'Cancel'}
            </AppButton>
            <AppButton mode="contained" size="lg" onPress={draft.done} style={styles.fill}>
              {props.confirmLabel ?? 'Done'}
            </AppButton>
          </View>
        </PageFooter>
      ) : null}
    </KeyboardAwareModal>
  );
}

/**
 * The width of `fold` and the padding of `besideFold` must stay equal, or options no longer line
 * up with the titles beside the chevrons.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  actions: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16, paddingVertical: 8 },
  atEnd: { justifyContent: 'flex-end' },
  selects: { flexDirection: 'row', gap: 8 },
  parent: { flexDirection: 'row', alignItems: 'center' },
  fold: { width: 44, height: 44, margin: 0 },
  besideFold: { paddingLeft: 44 },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 48,
    paddingHorizontal: 16,
  },
  footer: { flexDirection: 'row', gap: 12 },
});
