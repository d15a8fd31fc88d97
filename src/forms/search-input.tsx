/*
 * Gives search boxes in two looks over one contract: the text comes in as a prop and each edit
 * goes out through a callback. `SearchField` puts `useTyped` between its caller and the box, then
 * draws either the pill of `SearchInput` or a plain `TextField`. `SearchInput` can also be used
 * alone, in which case its caller gets each key directly.
 */
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { useTyped } from '@/core/use-typed';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { FIELD_TEXT_SIZE } from './field-props';
import { TextField } from './text-field';
import { NO_RING, useFocus } from './use-focus';

interface SearchInputProps {
  searchQuery: string;
  setSearchQuery: (text: string) => void;
  placeholder?: string;
}

/**
 * Fixed colours in place of theme colours. Fill and text belong together: were only one of them to
 * follow the theme, the text could become unreadable in the dark.
 */
const GREY = { fill: '#F3F4F6', border: '#E5E7EB', icon: '#6B7280', text: '#111827' };

/** The rounded search box of pickers and of the expenses, light also in the dark. */
export function SearchInput({ searchQuery, setSearchQuery, placeholder = 'Search' }: SearchInputProps) {
  const { colors } = useTheme();
  // `isFocused` is taken out for the border, so that only the remaining props are spread onto the
  // `TextInput`.
  const { isFocused, ...focus } = useFocus();
  return (
    <View style={[styles.pill, isFocused && { borderColor: colors.primary }]}>
      <IonGlyph name="search" size={18} color={GREY.icon} />
      <TextInput
        value={searchQuery}
        onChangeText={setSearchQuery}
        placeholder={placeholder}
        placeholderTextColor={GREY.icon}
        accessibilityLabel={placeholder}
        returnKeyType="search"
        {...focus}
        style={styles.input}
      />
      {searchQuery ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Clear search"
          hitSlop={12}
          onPress={() => setSearchQuery('')}
        >
          <IonGlyph name="close-circle" size={20} color={GREY.icon} />
        </Pressable>
      ) : null}
    </View>
  );
}

type SearchFieldProps = {
  placeholder: string;
  text: string;
  onChange: (text: string) => void;
  /** Looks like `SearchInput`. */
  isRounded?: boolean;
};

/** Searches a long list: each key shows at once, and the rows follow at a lower priority. */
export function SearchField({ placeholder, text, onChange, isRounded }: SearchFieldProps) {
  // Both looks show `typed` and not `text`, which may lag behind while the rows catch up.
  const [typed, type] = useTyped(text, onChange);
  return isRounded ? (
    <SearchInput searchQuery={typed} setSearchQuery={type} placeholder={placeholder} />
  ) : (
    <TextField isSearchField value={typed} onChangeText={type} placeholder={placeholder} />
  );
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    paddingHorizontal: 14,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: GREY.border,
    backgroundColor: GREY.fill,
  },
  input: { flex: 1, minWidth: 0, fontSize: FIELD_TEXT_SIZE, color: GREY.text, paddingVertical: 8, ...NO_RING },
});
