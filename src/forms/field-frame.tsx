import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { HelperText, Text } from 'react-native-paper';
import { useTheme } from '@/design/theme/use-theme';
import { FIELD_SIZES, type FieldProps } from './field-props';
import { useErrorAnchor } from './use-app-form';

type FieldTitleProps = Pick<FieldProps, 'title' | 'required' | 'size'>;

export function FieldTitle({ title, required, size = 'md' }: FieldTitleProps) {
  const { colors } = useTheme();
  if (!title) return null;
  return (
    <View style={styles.title}>
      <Text variant={FIELD_SIZES[size].titleVariant} style={[styles.text, { color: colors.onSurface }]}>
        {title}
      </Text>
      {required ? (
        <Text variant="labelLarge" style={{ color: colors.error }} accessibilityLabel="required">
          *
        </Text>
      ) : null}
    </View>
  );
}

type FieldNoteProps = Pick<FieldProps, 'error' | 'errorMessage' | 'helperText'> & { fallback?: string };

/** The line below a field: what is wrong with it, else what helps to fill it in. */
export function FieldNote({ error, errorMessage, helperText, fallback = '' }: FieldNoteProps) {
  if (error) {
    return (
      <HelperText type="error" visible padding="none" accessibilityLiveRegion="polite" role="alert">
        {errorMessage || (typeof error === 'string' ? error : fallback)}
      </HelperText>
    );
  }
  return helperText ? (
    <HelperText type="info" visible padding="none">
      {helperText}
    </HelperText>
  ) : null;
}

type FieldFrameProps = FieldTitleProps & FieldNoteProps & { style?: StyleProp<ViewStyle>; children: ReactNode };

/** What stands around every field: its title, and the line below it. A refused form scrolls to the first in error. */
export function FieldFrame({ children, style, title, required, size, ...note }: FieldFrameProps) {
  const anchor = useErrorAnchor(Boolean(note.error));
  return (
    <View ref={anchor} style={style}>
      <FieldTitle title={title} required={required} size={size} />
      {children}
      <FieldNote {...note} />
    </View>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', gap: 4, marginBottom: 6 },
  text: { flexShrink: 1 },
});
