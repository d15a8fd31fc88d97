/*
 * Shows a modal sheet at the bottom of the window, where the user picks one or several options.
 * The sheet itself holds just the search text. The chosen values come from the parent, and presses
 * go back through `onPick` or `onPickAll`, so a row looks selected once the parent passes a new
 * `chosen`. The options or sections that match the search are flattened into one list, which draws
 * headings and options alike. A pick doesn't close the sheet: closing goes through `onClose`,
 * which the parent must act on.
 */
import { useState } from 'react';
import { FlatList, Modal, Pressable, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AlertOutlet } from '@/core/alerts/alert-host';
import { AppButton } from '@/design/buttons/button';
import { KeyboardAwareView } from '@/design/page/keyboard-aware-view';
import { useIsInView } from '@/design/page/use-is-in-view';
import { MAX_CONTENT_WIDTH } from '@/design/page/widths';
import { useTheme } from '@/design/theme/use-theme';
import { ModalHeader } from '@/design/windows/modal-header';
import { InsteadOfOptions } from './instead-of-options';
import { DefaultOptionRow } from './option-row';
import { OptionsSearch } from './options-search';
import {
  type FieldOption,
  hasValue,
  includesValue,
  type OptionsQuery,
  type OptionValue,
  type SelectSection,
  searchOptions,
  searchSections,
  sectionKey,
} from './select-options';

interface SelectSheetProps {
  heading: string;
  options: FieldOption[];
  /**
   * If given, the list shows these instead of `options`. "Select all" still works from `options`,
   * so that must be filled as well.
   */
  sections?: SelectSection[] | null;
  chosen: OptionValue[];
  isMultiple?: boolean;
  isSearchable?: boolean;
  hasSelectAll?: boolean;
  query?: OptionsQuery;
  onPick: (value: OptionValue) => void;
  /**
   * Gets the values of all options that can be chosen, or an empty list if they are all chosen
   * already.
   */
  onPickAll?: (values: OptionValue[]) => void;
  onClose: () => void;
}

/**
 * The value of the "Select all" row. Its press calls `onPickAll`, so this string isn't passed on
 * as a choice.
 */
const SELECT_ALL = 'select-all';

export function SelectSheet(sheet: SelectSheetProps) {
  const { heading, options, sections, chosen, isMultiple = false, onClose, ...props } = sheet;
  const { colors, animation } = useTheme();
  const insets = useSafeAreaInsets();
  const isInView = useIsInView();
  const [search, setSearch] = useState('');

  // Each section becomes a heading row followed by its options: two sections with 2 and 3 matches
  // give 7 rows. The list tells headings by their `section` key, so an option must not have one.
  const rows = sections
    ? searchSections(sections, search).flatMap((section) => [{ title: section.title, section }, ...section.data])
    : searchOptions(options, search);
  // Taken from all options, not from the search result. The "Select all" row is therefore hidden
  // during a search, or it would also pick options that the user can't see.
  const selectable = options.filter(({ value, disabled }) => hasValue(value) && !disabled).map(({ value }) => value);
  // `every` is true for an empty list, hence the check of the length. With A, B and a disabled C,
  // choosing A and B is enough to turn the row into "Clear all".
  const isAllChosen = selectable.length > 0 && selectable.every((value) => includesValue(chosen, value));

  // The backdrop is drawn before the sheet and so lies beneath it. With "handled", the first tap
  // on a row picks it even while the keyboard is open, instead of just closing the keyboard.
  return (
    <Modal
      visible={isInView}
      transparent
      aria-label={heading}
      animationType={animation.scale === 0 ? 'none' : 'slide'}
      supportedOrientations={['portrait', 'portrait-upside-down', 'landscape', 'landscape-left', 'landscape-right']}
      onRequestClose={onClose}
    >
      <KeyboardAwareView style={styles.window}>
        {/* The keyboard and screen readers use the button in the header. */}
        <Pressable tabIndex={-1} aria-hidden style={styles.backdrop} onPress={onClose} />
        <View
          style={[styles.sheet, { backgroundColor: colors.surface, paddingBottom: 8 + insets.bottom }]}
          accessibilityViewIsModal
        >
          <ModalHeader title={heading} onClose={onClose} />
          {props.isSearchable ? <OptionsSearch text={search} onChange={setSearch} /> : null}
          <FlatList
            data={rows}
            keyExtractor={(row) => ('section' in row ? sectionKey(row.section) : `${row.value}/${row.label}`)}
            keyboardShouldPersistTaps="handled"
            initialNumToRender={12}
            ListHeaderComponent={
              props.hasSelectAll && !search && selectable.length > 0 ? (
                <DefaultOptionRow
                  item={{ label: isAllChosen ? 'Clear all' : 'Select all', value: SELECT_ALL }}
                  isSelected={isAllChosen}
                  isParent
                  isMultiple
                  onPress={() => props.onPickAll?.(isAllChosen ? [] : selectable)}
                />
              ) : null
            }
            ListEmptyComponent={<InsteadOfOptions query={props.query} emptyMessage="No options available" />}
            renderItem={({ item: row }) =>
              'section' in row ? (
                <Text variant="titleMedium" accessibilityRole="header" style={styles.section}>
                  {row.title}
                </Text>
              ) : (
                <DefaultOptionRow
                  item={row}
                  isSelected={includesValue(chosen, row.value)}
                  isParent={false}
                  isMultiple={isMultiple}
                  onPress={() => props.onPick(row.value)}
                />
              )
            }
          />
          {isMultiple ? (
            <AppButton size="lg" mode="contained" onPress={onClose} style={styles.done}>
              Done
            </AppButton>
          ) : null}
        </View>
      </KeyboardAwareView>
      <AlertOutlet atTop />
    </Modal>
  );
}

/**
 * The sheet takes at most three quarters of the height, which leaves some backdrop to press.
 * Hidden overflow clips the rows to the rounded corners.
 */
const styles = StyleSheet.create({
  window: { flex: 1, justifyContent: 'flex-end', alignItems: 'center' },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.4)' },
  sheet: {
    width: '100%',
    maxWidth: MAX_CONTENT_WIDTH,
    maxHeight: '75%',
    borderTopLeftRadius: 16,
    borderTopRightRadius: 16,
    overflow: 'hidden',
  },
  done: { marginHorizontal: 16, marginVertical: 8 },
  section: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
});
