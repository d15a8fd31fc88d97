/*
 * Offers the ways out of a locked app: passcode, biometrics or signing out. The session decides
 * whether the app is locked and checks each try; this screen holds only the typed digits and a
 * countdown of the lock-out. The sixth digit starts the check by itself, and its result comes back
 * through the session as a new lock state, error or remaining time. Once the session reports the
 * app as unlocked, the modal hides and the page is left.
 */
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { PASSCODE_LENGTH } from './passcode-store';
import { PinInput } from './pin-input';
import { useCountdown } from './use-countdown';

/** Covers a locked app until its user unlocks it or signs out. */
export function UnlockScreen() {
  const { colors } = useTheme();
  const session = useLocalAuth();
  const { isAppLocked, lockError, biometricEnabled, passcodeEnabled, isUnlockChallenging } = session;
  const [entry, setEntry] = useState('');
  // The session gives the remaining time as it was at the last read. The countdown turns it into
  // seconds that run down on the screen.
  const countdown = useCountdown(session.passcodeLockRemainingMs);
  const isLockedOut = countdown.seconds > 0;

  // While the app is locked, going back can't remove this page, and the empty callback lets the
  // attempt pass without a reaction. The modal's `onRequestClose` does the same for the modal.
  usePreventRemove(isAppLocked, () => undefined);

  // Leaving depends on the state alone, so every way of unlocking ends here. A page that opens
  // while the app isn't locked is left at once too.
  useEffect(() => {
    if (!isAppLocked) leavePage();
  }, [isAppLocked]);

  // The entry is emptied after every check, right, wrong or failed, so the next try starts with
  // six empty places. An exception is only logged and must not skip that step.
  const [check, isChecking] = useSingleAction(async (digits: string) => {
    await session.unlockWithPasscode(digits).catch((error) => console.error('[auth] Passcode not checked', error));
    setEntry('');
  });
  const [retryBiometric, isRetrying] = useSingleAction(() => session.requestUnlock('manual'));
  const [signOut, isLeaving] = useSingleAction(() => session.logout().catch(console.error));
  // Signing out isn't part of this, so that button stays usable while a check or a biometric
  // prompt is running.
  const isBusy = isChecking || isRetrying;

  // There is no submit button: five digits only fill the field, the sixth sends them. The
  // conditions keep a change that still arrives during a check or a lock-out from starting another
  // check.
  const type = (digits: string) => {
    setEntry(digits);
    // Only typed digits count as a new try. An emptied field leaves the notice about the ended
    // timeout alone.
    if (digits) countdown.forgetEnd();
    if (digits.length === PASSCODE_LENGTH && !isLockedOut && !isBusy) void check(digits);
  };

  // The order matters: a running lock-out hides everything else, then comes the notice that it has
  // ended, and only then the session's last error.
  function getMessage() {
    if (isLockedOut) {
      return { text: `Too many passcode attempts. Try again in ${countdown.seconds}s.`, color: colors.error };
    }
    if (countdown.hasEnded) return { text: 'Timeout ended. You can try your passcode again.', color: colors.primary };
    // This error names the seconds that were left at the last try. The countdown shows them instead.
    const isOutdated = lockError?.startsWith('Too many attempts');
    // Without a message the text element stays and keeps its minimum height, so the field below
    // doesn't jump.
    return lockError && !isOutdated ? { text: lockError, color: colors.error } : undefined;
  }
  const message = getMessage();

  return (
    // A modal, since it must cover a sheet that was open when the app locked.
    <KeyboardAwareModal visible={isAppLocked} onRequestClose={() => undefined} safeArea>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        <View style={styles.middle}>
          <IonGlyph name="lock-closed-outline" size={48} color={colors.primary as string} />
          <Text variant="headlineSmall" accessibilityRole="header">
            Unlock Kelvaro
          </Text>
          <Text variant="bodyMedium" style={[styles.centred, { color: colors.onSurfaceVariant }]}>
            {`Your session is locked. Use biometric ${passcodeEnabled ? 'or enter your passcode ' : ''}to unlock.`}
          </Text>
          <Text
            variant="bodyMedium"
            accessibilityLiveRegion="polite"
            style={[styles.centred, styles.message, { color: message?.color }]}
          >
            {message?.text}
          </Text>
          {passcodeEnabled ? (
            <>
              <Text variant="titleMedium">Enter Passcode</Text>
              <PinInput
                value={entry}
                onChangeText={type}
                disabled={isLockedOut || isBusy}
                autoFocus={!biometricEnabled}
              />
            </>
          ) : null}
        </View>
        <View style={styles.actions}>
          {biometricEnabled ? (
            <AppButton
              mode="outlined"
              size="lg"
              icon="fingerprint"
              loading={isUnlockChallenging || isRetrying}
              disabled={isUnlockChallenging || isBusy}
              onPress={retryBiometric}
            >
              Retry Biometric
            </AppButton>
          ) : null}
          <AppButton mode="text" loading={isLeaving} onPress={signOut}>
            Sign out
          </AppButton>
        </View>
      </ScrollView>
    </KeyboardAwareModal>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: 16, padding: 24, width: '100%', maxWidth: 480, alignSelf: 'center' },
  middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
  centred: { textAlign: 'center' },
  message: { minHeight: 44 },
  actions: { gap: 8 },
});
