import { useEffect, useRef, useState } from 'react';
import { Keyboard, Pressable, StyleSheet, TextInput, View } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { PASSCODE_LENGTH } from './passcode-store';

interface PinInputProps {
  value: string;
  onChangeText: (digits: string) => void;
  length?: number;
  /** What is entered, for screen readers. */
  label?: string;
  disabled?: boolean;
  autoFocus?: boolean;
  onFocus?: () => void;
  onBlur?: () => void;
}

/** A page can't take the focus while it slides in. In a browser, a window that closes meanwhile takes it away again. */
const FOCUS_DELAYS_MS = [100, 600];

/** Takes secret digits and shows a dot for each. */
export function PinInput({
  value,
  onChangeText,
  length = PASSCODE_LENGTH,
  label = 'Passcode',
  disabled = false,
  autoFocus = false,
  onFocus,
  onBlur,
}: PinInputProps) {
  const { colors } = useTheme();
  const input = useRef<TextInput>(null);
  const [isFocused, setIsFocused] = useState(autoFocus);
  const wantsFocus = useRef(autoFocus);

  // A phone takes the focus from a disabled field. Takes it back, so that the next try needs no tap.
  useEffect(() => {
    if (disabled || !wantsFocus.current) return;
    const takeFocus = () => input.current?.isFocused() || input.current?.focus();
    const timers = FOCUS_DELAYS_MS.map((delay) => setTimeout(takeFocus, delay));
    return () => timers.forEach(clearTimeout);
  }, [disabled]);

  const openKeyboard = () => {
    // A field that still has the focus doesn't open the keyboard again.
    if (!Keyboard.isVisible()) input.current?.blur();
    input.current?.focus();
  };

  return (
    // The Tab key goes to the field inside, not to the dots.
    <Pressable tabIndex={-1} disabled={disabled} onPress={openKeyboard} accessibilityRole="none" style={styles.row}>
      <TextInput
        ref={input}
        value={value}
        onChangeText={(text) => onChangeText(text.replace(/\D/g, '').slice(0, length))}
        keyboardType="number-pad"
        inputMode="numeric"
        textContentType="oneTimeCode"
        autoComplete="off"
        secureTextEntry
        maxLength={length}
        editable={!disabled}
        caretHidden
        accessibilityLabel={`${label}, ${value.length} of ${length} digits entered`}
        onFocus={() => {
          wantsFocus.current = true;
          setIsFocused(true);
          onFocus?.();
        }}
        onBlur={() => {
          // A disabled field loses the focus by itself. Otherwise the user has left it.
          wantsFocus.current = disabled;
          setIsFocused(false);
          onBlur?.();
        }}
        style={styles.input}
      />
      {Array.from({ length }, (_, place) => {
        const isFilled = place < value.length;
        return (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a place is all that a dot is
            key={place}
            style={[
              styles.dot,
              {
                backgroundColor: isFilled ? colors.primary : colors.background,
                borderColor: isFilled || isFocused ? colors.primary : colors.outline,
              },
            ]}
          />
        );
      })}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center', gap: 16, minHeight: 44, alignItems: 'center' },
  input: { position: 'absolute', width: 1, height: 1, opacity: 0 },
  dot: { width: 18, height: 18, borderRadius: 9, borderWidth: 1.5 },
});
