import { use, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { PinInput } from '@/auth/app-lock/pin-input';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useTheme } from '@/design/theme/use-theme';
import { DialogTitleId } from '@/design/windows/dialog-title';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';

const WALLET_PIN_LENGTH = 4;

type Step = { label: string; field: 'current' | 'pin' | 'confirmation' };

const NEW_PIN: Step[] = [
  { label: 'New PIN', field: 'pin' },
  { label: 'Confirm PIN', field: 'confirmation' },
];

const STEPS = {
  enter: [{ label: 'Enter PIN', field: 'pin' }],
  create: NEW_PIN,
  change: [{ label: 'Current PIN', field: 'current' }, ...NEW_PIN],
} satisfies Record<string, Step[]>;

export type PinModalMode = keyof typeof STEPS;

interface PinPadProps {
  title: string;
  subtitle?: string;
  mode?: PinModalMode;
  /** The caller's request is running. */
  loading?: boolean;
  onCancel: () => void;
  /** Gets the PIN and, in "change" mode, the current one. The pad keeps its digits until the caller hides it. */
  onSubmit: (pin: string, currentPin?: string) => void;
}

/** Asks for the transaction PIN, or for a new one. Hiding it clears the digits. */
export function PinModal({ visible, ...pad }: PinPadProps & { visible: boolean }) {
  return (
    <KeyboardAwareModal visible={visible} transparent animationType="fade" safeArea onRequestClose={pad.onCancel}>
      {/* The card scrolls where the keyboard leaves too little room for it. */}
      <ScrollView style={styles.backdrop} contentContainerStyle={styles.centred} keyboardShouldPersistTaps="handled">
        {visible ? <PinPad {...pad} /> : null}
      </ScrollView>
    </KeyboardAwareModal>
  );
}

const START = { step: 0, round: 0, current: '', pin: '', confirmation: '', error: '' };

function PinPad({ title, subtitle, mode = 'enter', loading = false, onCancel, onSubmit }: PinPadProps) {
  const { colors } = useTheme();
  const [entry, setEntry] = useState(START);
  const change = (part: Partial<typeof START>) => setEntry((now) => ({ ...now, ...part }));

  const steps: Step[] = STEPS[mode];
  const { label, field } = steps[entry.step] as Step;
  const isLast = entry.step === steps.length - 1;

  const goOn = () => {
    const round = entry.round + 1;
    if (entry[field].length !== WALLET_PIN_LENGTH) change({ error: `Enter a ${WALLET_PIN_LENGTH}-digit PIN`, round });
    else if (!isLast) change({ step: entry.step + 1, round });
    else if (field === 'confirmation' && entry.confirmation !== entry.pin) {
      change({ error: 'PINs do not match', confirmation: '', round });
    } else onSubmit(entry.pin, entry.current || undefined);
  };

  return (
    <AppSurface style={styles.card}>
      <Text id={use(DialogTitleId)} variant="titleLarge" role="heading" style={styles.title}>
        {title}
      </Text>
      {subtitle ? (
        <Text variant="bodyMedium" style={[styles.text, { color: colors.onSurfaceVariant }]}>
          {subtitle}
        </Text>
      ) : null}
      <Text variant="labelLarge" style={[styles.text, { color: colors.primary }]}>
        {label}
      </Text>
      {/* The new key moves the focus from the button back to the field. */}
      <PinInput
        key={entry.round}
        label={label}
        autoFocus
        length={WALLET_PIN_LENGTH}
        disabled={loading}
        value={entry[field]}
        onChangeText={(digits) => change({ [field]: digits, error: '' })}
      />
      {entry.error ? (
        <Text variant="bodyMedium" role="alert" style={[styles.text, { color: colors.error }]}>
          {entry.error}
        </Text>
      ) : null}
      <View style={styles.buttons}>
        <AppButton mode="outlined" size="lg" fullWidth disabled={loading} onPress={onCancel}>
          Cancel
        </AppButton>
        <AppButton mode="contained" size="lg" fullWidth loading={loading} disabled={loading} onPress={goOn}>
          {isLast ? 'Confirm' : 'Next'}
        </AppButton>
      </View>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  backdrop: { flex: 1, backgroundColor: 'rgba(0,0,0,0.45)' },
  centred: { flexGrow: 1, justifyContent: 'center', padding: 24 },
  card: { gap: 16 },
  title: { fontWeight: '700', textAlign: 'center' },
  text: { textAlign: 'center' },
  buttons: { flexDirection: 'row', gap: 12 },
});
