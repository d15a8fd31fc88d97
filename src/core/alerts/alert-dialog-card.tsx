/*
 * Draws the box for a dialog: a dimmed backdrop, then a card whose texts and children scroll above
 * a fixed row of buttons. The caller supplies the buttons and decides, through onPressOutside,
 * what a touch beside the card does. It holds no state of its own.
 */
import type { ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, View } from 'react-native';
import { Text, useTheme } from 'react-native-paper';

interface AlertDialogCardProps {
  title: string;
  message: string;
  /** Scrolls with the text, above the buttons. */
  children?: ReactNode;
  buttons: ReactNode;
  /**
   * Left out, the backdrop still takes the touch, so nothing behind it reacts.
   */
  onPressOutside?: () => void;
}

/**
 * An alert raised with a title alone can arrive with the same text as its message; comparing the
 * two keeps "Leave page?" from being drawn twice.
 */
export function AlertDialogCard({ title, message, children, buttons, onPressOutside }: AlertDialogCardProps) {
  const { colors } = useTheme();
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      {/* Not a pressable: that would take the keyboard's focus before the buttons do. */}
      <View style={styles.backdrop} onStartShouldSetResponder={() => true} onResponderRelease={onPressOutside} />
      <View
        role="alertdialog"
        aria-label={title || message}
        aria-modal
        style={[styles.card, { backgroundColor: colors.elevation.level3 }]}
      >
        <ScrollView style={styles.scroll} contentContainerStyle={styles.texts} keyboardShouldPersistTaps="handled">
          {title ? (
            <Text variant="titleMedium" role="heading" style={styles.centred}>
              {title}
            </Text>
          ) : null}
          {message && message !== title ? (
            <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
              {message}
            </Text>
          ) : null}
          {children}
        </ScrollView>
        {buttons}
      </View>
    </KeyboardAvoidingView>
  );
}

/**
 * The scroll area may shrink but not grow: a short text keeps the card small, and a long one
 * scrolls once the card reaches 84% of the height.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', alignItems: 'center', paddingHorizontal: 24 },
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.45)' },
  card: { width: '100%', maxWidth: 400, maxHeight: '84%', borderRadius: 20, overflow: 'hidden' },
  scroll: { flexGrow: 0, flexShrink: 1 },
  texts: { paddingHorizontal: 24, paddingVertical: 22, gap: 8 },
  centred: { textAlign: 'center' },
});
