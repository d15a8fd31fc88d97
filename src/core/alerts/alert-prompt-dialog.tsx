/*
 * Asks for one or more text values and hands them to onSubmit. The typed values live here until
 * they are confirmed; the dialog closes after onSubmit has succeeded, and a refusal stays on
 * screen with the values kept for another try. While an answer is being checked, the buttons and
 * the backdrop do nothing.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Text, TextInput, useTheme } from 'react-native-paper';
import type { AlertField, AlertRecord, AlertValues } from './alert-context';
import { AlertDialogCard } from './alert-dialog-card';

/**
 * Used when the alert names no fields, so the answer arrives as { value: '1234' }.
 */
const SINGLE_FIELD: AlertField[] = [{ key: 'value', placeholder: 'Enter value', required: true }];

interface AlertPromptDialogProps {
  alert: AlertRecord;
  onDismiss: () => void;
  onSubmit: (values: AlertValues) => void | Promise<void>;
}

export function AlertPromptDialog({ alert, onDismiss, onSubmit }: AlertPromptDialogProps) {
  // Read at the first render only, so another question needs a new key to start from its own
  // values; AppAlertHost gives it one.
  const [values, setValues] = useState(alert.values);
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState('');
  const { colors } = useTheme();
  const fields = alert.fields.length ? alert.fields : SINGLE_FIELD;
  // Spaces alone count as missing, though the values are submitted untrimmed.
  const isMissing = (field: AlertField) => Boolean(field.required) && !values[field.key]?.trim();
  const incomplete = fields.some(isMissing);

  async function confirm() {
    if (busy || incomplete) return;
    setBusy(true);
    setFailure('');
    try {
      await onSubmit(values);
      // Must follow onSubmit: a prompt's onDismiss answers "not confirmed", which has no effect
      // once the confirmed answer has settled the promise.
      onDismiss();
    } catch (error) {
      // The fallback covers a thrown value that is no Error, and an Error with an empty message.
      setFailure((error instanceof Error && error.message) || 'That did not work. Please try again.');
    }
    setBusy(false);
  }

  return (
    <AlertDialogCard
      title={alert.title}
      message={alert.message}
      onPressOutside={busy ? undefined : onDismiss}
      buttons={
        <View style={styles.buttons}>
          <Button disabled={busy} onPress={onDismiss} contentStyle={styles.button}>
            {alert.cancelLabel || 'Cancel'}
          </Button>
          <Button
            mode="contained"
            loading={busy}
            disabled={busy || incomplete}
            onPress={confirm}
            contentStyle={styles.button}
          >
            {alert.confirmLabel || 'Continue'}
          </Button>
        </View>
      }
    >
      {fields.map((field) => (
        <View key={field.key}>
          <TextInput
            mode="outlined"
            label={field.label}
            accessibilityLabel={field.label || field.placeholder}
            placeholder={field.placeholder}
            secureTextEntry={field.secureTextEntry}
            autoCapitalize="none"
            value={values[field.key] ?? ''}
            onChangeText={(text) => setValues((current) => ({ ...current, [field.key]: text }))}
          />
          {isMissing(field) ? <Text variant="bodySmall">Field required</Text> : null}
        </View>
      ))}
      {failure ? (
        <Text role="alert" variant="bodySmall" style={{ color: colors.error }}>
          {failure}
        </Text>
      ) : null}
    </AlertDialogCard>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 8, padding: 16, paddingTop: 0 },
  button: { minHeight: 44 },
});
