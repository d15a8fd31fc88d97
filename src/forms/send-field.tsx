import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/design/buttons/button';
import { FormTextInput } from './text-input';

interface SendFieldProps {
  label: string;
  placeholder?: string;
  text: string;
  onChange: (text: string) => void;
  isSending: boolean;
  isShut: boolean;
  onSend: () => void;
}

/** The text field and the send button below a conversation. */
export function SendField(props: SendFieldProps) {
  const { label, placeholder = label, text, onChange, isSending, isShut, onSend } = props;
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <FormTextInput
          accessibilityLabel={label}
          placeholder={placeholder}
          multiline
          value={text}
          onChangeText={onChange}
          style={styles.text}
        />
      </View>
      <AppButton mode="contained" loading={isSending} disabled={isShut} onPress={onSend}>
        Send
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8 },
  field: { flex: 1, minWidth: 0 },
  // A long text scrolls in its field, so that the conversation stays in view.
  text: { maxHeight: 120 },
});
