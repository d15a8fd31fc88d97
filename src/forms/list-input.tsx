import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { View } from 'react-native';
import { ActivityIndicator, Switch, Text } from 'react-native-paper';
import type { IonGlyphName } from '@/design/glyph';
import { ListRow } from '@/design/list-row';
import { useTheme } from '@/design/theme/use-theme';

export interface ListInputRow {
  title: string;
  name?: string;
  helperText?: ReactNode;
  leftIcon?: IonGlyphName;
  value?: string | number | boolean;
  disabled?: boolean;
  onPress?: () => void;
}

export interface ListInputProps {
  label?: string;
  items?: (ListInputRow | null | undefined | false)[];
  data?: Record<string, unknown>;
  onChange?: (name: string, value: boolean) => void;
  labelStyle?: StyleProp<TextStyle>;
  /** The name of the row that is being saved, or of all of them. */
  itemLoading?: string | readonly string[];
}

const nameOf = ({ name, title }: ListInputRow) => name ?? title.toLowerCase().replaceAll(' ', '-');

/** A group of settings, each with its switch or its value. */
export function ListInput({ label, items = [], data, onChange, labelStyle, itemLoading }: ListInputProps) {
  const { colors } = useTheme();
  const rows = items.filter((item): item is ListInputRow => Boolean(item));
  return (
    <View>
      {label ? (
        <Text variant="titleMedium" accessibilityRole="header" style={labelStyle}>
          {label}
        </Text>
      ) : null}
      {rows.map((row, index) => {
        const name = nameOf(row);
        const value = row.value ?? (row.name === undefined ? undefined : data?.[row.name]);
        const isSwitch = typeof value === 'boolean';
        const right = [itemLoading].flat().includes(name) ? (
          <ActivityIndicator size="small" color={colors.primary} />
        ) : isSwitch ? (
          <Switch
            value={value}
            disabled={row.disabled}
            onValueChange={() => onChange?.(name, !value)}
            accessibilityLabel={row.title}
          />
        ) : undefined;
        return (
          <ListRow
            key={name}
            title={row.title}
            titleNumberOfLines={3}
            description={row.helperText}
            icon={row.leftIcon}
            value={isSwitch || value === undefined || value === null ? undefined : String(value)}
            right={right}
            disabled={row.disabled}
            onPress={row.disabled ? undefined : row.onPress}
            last={index === rows.length - 1}
          />
        );
      })}
    </View>
  );
}

export interface ListInputItemProps {
  item: Pick<ListInputRow, 'title' | 'helperText' | 'leftIcon'> & { name: string };
  data?: Record<string, unknown>;
  onChange?: (name: string, value: boolean) => void;
}

/** A single setting with its switch, outside a group. */
export function ListInputItem({ item, data, onChange }: ListInputItemProps) {
  const { colors } = useTheme();
  const { name, title, helperText, leftIcon } = item;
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
