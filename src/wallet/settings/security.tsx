/*
 * Manages the PIN and the biometric confirmation of the wallet. Each PIN action is described as a
 * change object with its texts and a `send` function, and `changes` runs it after asking for the
 * PIN. The biometric choice lives in two places, the backend and this device, and the backend is
 * always written first. Biometrics need a PIN, so switching them on without one leads to creating
 * it.
 */
import { useEffect, useState } from 'react';
import { Alert } from 'react-native';
import { isBiometricAvailable } from '@/auth/app-lock/biometric-preferences';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { useScopedUserId } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import type { UserWallet } from '@/records/wallet';
import { confirmWalletBiometric, setLocalWalletBiometricEnabled } from '../confirmation/biometric-gate';
import { useClearWalletPin, useSetWalletBiometric, useSetWalletPin } from '../queries';
import { ProtectionSwitch } from './protection-switch';
import type { WalletChange, WalletChanges } from './use-wallet-changes';

/** Sets, changes and removes the PIN, and switches biometric confirmation. */
export function Security({ wallet, changes }: { wallet: UserWallet; changes: WalletChanges }) {
  const { showSnackbar } = useAlertOperations();
  const hasBiometrics = useHasBiometrics();
  const noteBiometricChoice = useBiometricNote();
  const { mutateAsync: setPin } = useSetWalletPin();
  const { mutateAsync: clearPin } = useClearWalletPin();
  const { mutateAsync: setBiometric } = useSetWalletBiometric();

  const create: WalletChange = {
    title: 'Create transaction PIN',
    subtitle: 'Use 4 digits. Required for withdrawals once set.',
    mode: 'create',
    // The PIN is optional in the signature of `send`, hence the default.
    send: async (pin = '') => {
      await setPin({ pin });
      return 'Transaction PIN set';
    },
    failed: 'Failed to set PIN',
  };
  const change: WalletChange = {
    title: 'Change transaction PIN',
    mode: 'change',
    // The new PIN comes first and the current one second. Sending both is what sets a change apart
    // from a first PIN.
    send: async (pin = '', current_pin) => {
      await setPin({ pin, current_pin });
      return 'PIN updated';
    },
    failed: 'Failed to change PIN',
  };
  const clear: WalletChange = {
    title: 'Remove transaction PIN',
    subtitle: 'Enter your current PIN to remove it.',
    // Here the first argument is the current PIN, the only one the user is asked for.
    send: async (current_pin = '') => {
      await clearPin({ current_pin });
      // Runs only after the backend has removed the PIN. The device must then stop treating
      // biometrics as on.
      await noteBiometricChoice(false);
      return 'PIN removed';
    },
    failed: 'Failed to remove PIN',
  };

  const choosePinChange = () =>
    Alert.alert('Transaction PIN', 'What would you like to do?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Change PIN', onPress: () => changes.askPin(change) },
      { text: 'Remove PIN', style: 'destructive', onPress: () => changes.askPin(clear) },
    ]);

  const [onToggleBiometric] = useSingleAction(async (enabled: boolean) => {
    // Ends the attempt: once the PIN is created, the user has to press the switch again. Switching
    // off skips this and the prompt below.
    if (enabled && !wallet.pin_enabled) {
      showSnackbar({ message: 'Set a transaction PIN before enabling biometric', variant: 'error' });
      changes.askPin(create);
      return;
    }
    // Asked first: a user who fails this prompt would lock themselves out of the wallet.
    if (enabled && !(await confirmWalletBiometric('Enable wallet biometric confirmation', true))) {
      // Nothing has been sent or stored at this point, so there is nothing to undo.
      showSnackbar({ message: 'Biometric setup cancelled', variant: 'error' });
      return;
    }
    await changes.requireAuthThen('Confirm biometric change', {
      title: 'Confirm with PIN',
      subtitle: 'Enter your transaction PIN to update biometric settings.',
      send: async (pin) => {
        // If the backend refuses, this throws and the note on the device keeps its old value.
        await setBiometric({ enabled, transaction_pin: pin });
        await noteBiometricChoice(enabled);
        return enabled ? 'Biometric enabled' : 'Biometric disabled';
      },
      failed: 'Failed to update biometric',
    });
  });

  return (
    <ListSection title="Security">
      <ListRow
        icon="keypad-outline"
        title="Transaction PIN"
        description={wallet.pin_enabled ? 'PIN is set · tap to change or remove' : 'Protect withdrawals'}
        disabled={changes.isBusy}
        onPress={wallet.pin_enabled ? choosePinChange : () => changes.askPin(create)}
      />
      <ProtectionSwitch
        icon="finger-print-outline"
        title="Biometric"
        description={hasBiometrics ? 'Confirm withdrawals with Face ID / fingerprint' : 'Not available on this device'}
        value={wallet.biometric_enabled}
        disabled={!hasBiometrics || changes.isBusy}
        onChange={(enabled) => void onToggleBiometric(enabled)}
      />
    </ListSection>
  );
}

function useHasBiometrics(): boolean {
  // Starts as false, so the switch is disabled until the device has answered.
  const [isAvailable, setIsAvailable] = useState(false);
  useEffect(() => {
    // A failed check counts as "not available". The empty dependency list makes it run once per
    // mount, so biometrics set up later are noticed when the section mounts again.
    isBiometricAvailable().then(setIsAvailable, () => setIsAvailable(false));
  }, []);
  return isAvailable;
}

/** Stores on the device whether biometrics are on. A failure is only logged: the backend has made the change already. */
function useBiometricNote() {
  const userId = useScopedUserId();
  return async (isEnabled: boolean) => {
    // The note is stored per user, so without one there is nothing to store it under.
    if (userId === null) return;
    // Caught here because the callers await it inside `send`: a rejection would report a change as
    // failed that the backend has accepted.
    await setLocalWalletBiometricEnabled(userId, isEnabled).catch((error) =>
      console.warn('[wallet] The choice could not be noted on this device:', error),
    );
  };
}
