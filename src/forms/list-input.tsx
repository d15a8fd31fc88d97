import { type ComponentProps, type ReactNode, use } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { Pressable, View } from 'react-native';
import { Switch, Text } from 'react-native-paper';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { Touchable } from '@/design/buttons/touchable';
import { ListRow } from '@/design/lists/list-row';
import type { IonGlyphName } from '@/design/pictures/glyph';
import { Spinner } from '@/design/states/spinner';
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

interface ListInputProps {
  label?: string;
  items?: (ListInputRow | null | undefined | false)[];
  data?: Record<string, unknown>;
  onChange?: (name: string, value: boolean) => void;
  labelStyle?: StyleProp<TextStyle>;
  /** The name or names of the rows that are being saved. */
  itemLoading?: string | readonly string[];
}

/** Keeps a click on the switch from reaching its row too, which would turn it back. */
const SwitchInRow = (props: ComponentProps<typeof Switch>) => (
  <Pressable accessible={false} tabIndex={-1}>
    <Switch {...props} />
  </Pressable>
);

const nameOf = ({ name, title }: ListInputRow) => name ?? title.toLowerCase().replaceAll(' ', '-');

/** A group of settings, each with its switch or its value. */
export function ListInput({ label, items = [], data, onChange, labelStyle, itemLoading }: ListInputProps) {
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
        return (
          <SettingRow
            key={name}
            row={row}
            value={row.value ?? (row.name === undefined ? undefined : data?.[row.name])}
            isSaving={[itemLoading].flat().includes(name)}
            onChange={(value) => onChange?.(name, value)}
            last={index === rows.length - 1}
          />
        );
      })}
    </View>
  );
}

interface SettingRowProps {
  row: ListInputRow;
  value: unknown;
  isSaving: boolean;
  onChange: (value: boolean) => void;
  last: boolean;
}

function SettingRow({ row, value, isSaving, onChange, last }: SettingRowProps) {
  const isInputEnabled = use(InputEnabled);
  const { colors } = useTheme();
  const isSwitch = typeof value === 'boolean';
  const flip = () => {
    if (isInputEnabled && !isSaving) onChange(!value);
  };
  const right = isSaving ? (
    <Spinner />
  ) : isSwitch ? (
    <SwitchInRow value={value} disabled={row.disabled} onValueChange={flip} accessibilityLabel={row.title} />
  ) : undefined;
  const text = isSwitch || value === undefined || value === null ? '' : String(value);
  // Beside a long value, the explanation would be one word wide.
  const isBelow = text.length > 12 && Boolean(row.helperText);
  const drawn = (
    <ListRow
      title={row.title}
      titleNumberOfLines={3}
      description={row.helperText}
      descriptionComponent={
        isBelow ? (
          <>
            <Text variant="bodyMedium" style={{ color: colors.primary }}>
              {text}
            </Text>
            <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
              {row.helperText}
            </Text>
          </>
        ) : undefined
      }
      icon={row.leftIcon}
      value={isBelow ? undefined : text}
      right={right}
      disabled={row.disabled}
      onPress={row.disabled ? undefined : row.onPress}
      last={last}
    />
  );
  if (!isSwitch || isSaving || row.disabled || row.onPress) return drawn;
  // The keyboard and screen readers use the switch.
  return (
    <Touchable role="none" accessible={false} tabIndex={-1} bleed={16} onPress={flip}>
      {drawn}
    </Touchable>
  );
}
