import { StyleSheet } from 'react-native';
import { Searchbar } from 'react-native-paper';
import { useTyped } from '@/core/use-typed';
import { useTheme } from '@/design/theme/use-theme';

interface OptionsSearchProps {
  text: string;
  onChange: (text: string) => void;
  placeholder?: string;
  autoFocus?: boolean;
}

/** A component of its own, so that a key renders the field and not thousands of options. */
export function OptionsSearch({ text, onChange, placeholder = 'Search', autoFocus }: OptionsSearchProps) {
  const { colors } = useTheme();
  const [typed, type] = useTyped(text, onChange);
  return (
    <Searchbar
      value={typed}
      onChangeText={type}
      placeholder={placeholder}
      placeholderTextColor={colors.onSurfaceVariant}
      autoFocus={autoFocus}
      style={[styles.search, { backgroundColor: colors.surface, borderColor: colors.outline }]}
    />
  );
}

const styles = StyleSheet.create({ search: { marginHorizontal: 16, marginVertical: 12, borderWidth: 1 } });
