/*
 * Shows one setting as a list row with a switch at the right. The switch takes its value from
 * `data`, and a press only reports the opposite value through `onChange`, so the parent must store
 * it and pass the changed record back.
 */
import { Switch, Text } from 'react-native-paper';
import { ListRow } from '@/design/lists/list-row';
import { useTheme } from '@/design/theme/use-theme';
import type { ListInputRow } from '@/forms/list-input';

interface ListInputItemProps {
  item: Pick<ListInputRow, 'title' | 'helperText' | 'leftIcon'> & { name: string };
  data?: Record<string, unknown>;
  onChange?: (name: string, value: boolean) => void;
}

/** One setting with a switch. */
export function ListInputItem({ item, data, onChange }: ListInputItemProps) {
  const { colors } = useTheme();
  const { name, title, helperText, leftIcon } = item;
  // A missing record, or one without this field, counts as off.
  const isOn = Boolean(data?.[name]);
  return (
    <ListRow
      title={title}
      icon={leftIcon}
      descriptionComponent={
        helperText ? (
          <Text variant="bodyMedium" style={{ color: colors.outline }}>
            {helperText}
          </Text>
        ) : null
      }
      right={<Switch value={isOn} onValueChange={() => onChange?.(name, !isOn)} accessibilityLabel={title} />}
    />
  );
}
