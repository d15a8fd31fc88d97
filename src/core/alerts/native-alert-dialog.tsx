import { StyleSheet, View } from 'react-native';
import { Divider, Text, TouchableRipple, useTheme } from 'react-native-paper';
import type { AlertButton, AlertRecord } from './alert-context';
import { AlertDialogCard } from './alert-dialog-card';

interface NativeAlertDialogProps {
  alert: AlertRecord;
  /** Closes the dialog. Returns false if it was closed before. */
  onDismiss: () => boolean;
}

export function NativeAlertDialog({ alert, onDismiss }: NativeAlertDialogProps) {
  const { colors } = useTheme();
  const buttons: AlertButton[] = alert.buttons?.length ? alert.buttons : [{ text: 'OK' }];

  function press(button: AlertButton) {
    if (onDismiss()) button.onPress?.();
  }

  return (
    <AlertDialogCard
      title={alert.title}
      message={alert.message}
      buttons={buttons.map((button, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the buttons of an open dialog never change
        <View key={index}>
          <Divider />
          <TouchableRipple role="button" onPress={() => press(button)} style={styles.button}>
            <Text
              variant="labelLarge"
              style={[
                styles.label,
                { color: button.style === 'destructive' ? colors.error : colors.primary },
                { fontWeight: button.style === 'cancel' ? '400' : '700' },
              ]}
            >
              {button.text || 'OK'}
            </Text>
          </TouchableRipple>
        </View>
      ))}
    />
  );
}

const styles = StyleSheet.create({
  button: { minHeight: 52, paddingHorizontal: 24, paddingVertical: 12, justifyContent: 'center' },
  label: { textAlign: 'center', fontSize: 16, lineHeight: 22 },
});
