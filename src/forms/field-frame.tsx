import { type ReactNode, useId } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { HelperText } from 'react-native-paper';
import { useErrorAnchor } from './error-anchors';
import { type FieldProps, titleOf } from './field-props';
import { InputLabel } from './input-label';

interface FieldNoteProps extends Pick<FieldProps, 'error' | 'errorMessage' | 'helperText'> {
  fallback?: string;
  noteId?: string;
}

const noteText = ({ error, errorMessage, helperText, fallback = '' }: FieldNoteProps) =>
  error ? errorMessage || (typeof error === 'string' ? error : fallback) : helperText;

/** The line below a field: its error, else its hint. */
export function FieldNote({ noteId, ...note }: FieldNoteProps) {
  const text = noteText(note);
  if (note.error) {
    return (
      <HelperText id={noteId} type="error" visible padding="none" accessibilityLiveRegion="polite" role="alert">
        {text}
      </HelperText>
    );
  }
  return text ? (
    <HelperText id={noteId} type="info" visible padding="none">
      {text}
    </HelperText>
  ) : null;
}

/** Lets a screen reader read a field's error or hint with the field: give `described` to the focusable element. */
export function useFieldNote({ required, ...note }: FieldNoteProps & Pick<FieldProps, 'required'>) {
  const noteId = useId();
  const text = noteText(note);
  const described = {
    'aria-invalid': Boolean(note.error),
    'aria-required': required,
    'aria-describedby': text ? noteId : undefined,
    // Phones ignore `aria-describedby`.
    accessibilityHint: text || undefined,
  };
  return { noteId, described };
}

type FieldFrameProps = Pick<FieldProps, 'title' | 'label' | 'required' | 'size'> &
  FieldNoteProps & { style?: StyleProp<ViewStyle>; children: ReactNode };

/** The title above a field and the line below it. After a failed check, the form scrolls to the first error. */
export function FieldFrame({ children, style, title, label, required, size, ...note }: FieldFrameProps) {
  const name = titleOf({ title, label });
  const anchor = useErrorAnchor(Boolean(note.error));
  return (
    <View ref={anchor} style={style}>
      {name ? <InputLabel label={name} required={required} size={size} /> : null}
      {children}
      <FieldNote {...note} />
    </View>
  );
}
