import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import type { useBoolean } from '@/core/use-boolean';
import { CustomDialog } from '@/design/windows/custom-dialog';
import { SearchInput } from './search-input';

export type DialogSwitch = Pick<ReturnType<typeof useBoolean>, 'value' | 'onTrue' | 'onFalse'>;

export interface PickerProps {
  dialog: DialogSwitch;
  /** The dialog that opened this one. It opens again when this one closes. */
  parentDialog?: DialogSwitch;
  value?: string;
  onChange?: (value: string) => void;
}

interface PickerDialogProps<Choice> extends PickerProps {
  title: string;
  searchPlaceholder: string;
  emptyText: string;
  find: (search: string) => Choice[];
  draw: (choice: Choice, selected: string | undefined, pick: (value: string) => void) => ReactNode;
}

/** A grid of choices with a search field. */
export function PickerDialog<Choice>({
  dialog,
  parentDialog,
  value,
  onChange,
  title,
  searchPlaceholder,
  emptyText,
  find,
  draw,
}: PickerDialogProps<Choice>) {
  const [search, setSearch] = useState('');
  const close = () => {
    dialog.onFalse();
    parentDialog?.onTrue();
  };
  const pick = (picked: string) => {
    onChange?.(picked);
    close();
  };
  const choices = dialog.value ? find(search) : [];

  return (
    <CustomDialog
      visible={Boolean(dialog.value)}
      onHide={close}
      title={title}
      content={
        <View style={styles.content}>
          <SearchInput searchQuery={search} setSearchQuery={setSearch} placeholder={searchPlaceholder} />
          <View style={styles.grid}>{choices.map((choice) => draw(choice, value, pick))}</View>
          {choices.length ? null : (
            <Text variant="bodyMedium" style={styles.empty}>
              {emptyText}
            </Text>
          )}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: { gap: 16 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: 8 },
  empty: { textAlign: 'center', paddingVertical: 16 },
});
