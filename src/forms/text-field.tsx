import { type ComponentProps, memo, use } from 'react';
import { StyleSheet } from 'react-native';
import { TextInput as KitInput } from 'react-native-paper';
import { InputEnabled } from '@/design/buttons/input-enabled';
import { useTheme } from '@/design/theme/use-theme';
import { FieldFrame, useFieldNote } from './field-frame';
import { fitIcon } from './field-icon';
import { FIELD_FILLS, FIELD_SIZES, FIELD_TEXT_SIZE, type FieldProps, titleOf } from './field-props';

type KitProps = Omit<ComponentProps<typeof KitInput>, keyof FieldProps | 'mode'>;

export type TextFieldProps = KitProps &
  FieldProps & {
    /** A magnifier at the start, and a cross at the end that empties the field. */
    isSearchField?: boolean;
    /** Takes all free space along its parent's main axis. */
    fullWidth?: boolean;
  };

/** Renders again only when its own props change, however long the form around it is. */
export const TextField = memo(function TextField({
  title,
  label,
  required,
  helperText,
  error,
  errorMessage,
  size = 'md',
  variant = 'transparent',
  disabled,
  isSearchField = false,
  fullWidth = false,
  multiline,
  left,
  right,
  style,
  onChangeText,
  ...input
}: TextFieldProps) {
  const isInputEnabled = use(InputEnabled);
  const { colors } = useTheme();
  const { noteId, described } = useFieldNote({ error, errorMessage, helperText, required });
  const { height, radius } = FIELD_SIZES[size];
  const fill = FIELD_FILLS[variant];
  const search = isSearchField && {
    left: <KitInput.Icon icon="magnify" />,
    // In an empty field, the placeholder needs its room.
    right: input.value ? (
      <KitInput.Icon icon="close" accessibilityLabel="Clear search" onPress={() => onChangeText?.('')} />
    ) : null,
  };

  return (
    <FieldFrame
      title={title}
      label={label}
      required={required}
      size={size}
      error={error}
      errorMessage={errorMessage}
      helperText={helperText}
      noteId={noteId}
      style={fullWidth && styles.fullWidth}
    >
      <KitInput
        accessibilityLabel={titleOf({ title, label }) ?? input.placeholder}
        returnKeyType={isSearchField ? 'search' : undefined}
        {...described}
        {...input}
        editable={isInputEnabled && input.editable}
        mode="outlined"
        error={Boolean(error)}
        disabled={disabled}
        multiline={multiline}
        dense={Boolean(multiline) && size !== 'lg'}
        onChangeText={onChangeText}
        left={fitIcon(search ? search.left : left, isInputEnabled)}
        right={fitIcon(search ? search.right : right, isInputEnabled)}
        placeholderTextColor={disabled ? colors.outline : colors.onSurfaceVariant}
        outlineColor={error ? colors.error : colors.divider}
        outlineStyle={[
          { borderRadius: radius, backgroundColor: fill && colors[fill] },
          // The kit draws no border around a disabled field in the dark.
          disabled && { borderColor: colors.divider },
        ]}
        style={[styles.input, !multiline && { height }, style]}
      />
    </FieldFrame>
  );
});

const styles = StyleSheet.create({
  input: { fontSize: FIELD_TEXT_SIZE, backgroundColor: 'transparent' },
  fullWidth: { flex: 1 },
});
