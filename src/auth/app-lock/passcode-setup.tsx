/*
 * Holds a small state machine for the passcode: a settings card, a first entry and a repeated
 * entry. Step, both entries and the error text live in one state object, so a single update can
 * move to another step and clear an old error together. Nothing is saved while the user types. The
 * session's `setAppPasscode` runs only once the second entry equals the first, and success puts
 * the whole object back to its start value. The switch and the button of the settings card share
 * the same way in.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HelperText, Switch, Text } from 'react-native-paper';
import { failureText } from '@/core/requests/api-error';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { AppButton } from '@/design/buttons/button';
import { Card } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';
import { useTheme } from '@/design/theme/use-theme';
import { PASSCODE_LENGTH } from './passcode-store';
import { PinInput } from './pin-input';

/**
 * `first` and `second` are the two entries. An empty `error` means that there is nothing to
 * report.
 */
type Setup = { step: 'view' | 'create-new' | 'confirm'; first: string; second: string; error: string };
const START: Setup = { step: 'view', first: '', second: '', error: '' };

/** Sets, changes and removes the app's passcode. A new one counts only once it was typed twice. */
export function PasscodeSetup() {
  const { colors } = useTheme();
  // `passcodeEnabled` comes from the session and not from `setup`. The switch therefore shows what
  // is in force, and turning it on moves it only when the session reports a passcode, not when the
  // entry form opens.
  const { passcodeEnabled, setAppPasscode, clearAppPasscode } = useLocalAuth();
  const [setup, setSetup] = useState(START);
  // Merges into the latest state, so an update that arrives after a pending save doesn't bring
  // back old entries.
  const change = (part: Partial<Setup>) => setSetup((now) => ({ ...now, ...part }));

  // A failed save changes only the error. Step and entries stay, so the user can press the button
  // again without typing.
  const [store, isStoring] = useSingleAction(() =>
    setAppPasscode(setup.first).then(
      () => setSetup(START),
      (error) => change({ error: failureText(error, 'Failed to set passcode. Try again.') }),
    ),
  );
  const [onDisablePasscode, isClearing] = useSingleAction(() =>
    clearAppPasscode().then(
      () => setSetup(START),
      (error) => change({ error: failureText(error, 'Failed to clear passcode. Try again.') }),
    ),
  );
  // Saving and clearing block each other: either one disables the switch, the field and the
  // buttons.
  const isBusy = isStoring || isClearing;

  // Spreads `START` first, so digits and errors of an earlier try never reach a new one.
  const onStartPasscodeSetup = () => setSetup({ ...START, step: 'create-new' });
  const onTogglePasscode = (isOn: boolean) => (isOn ? onStartPasscodeSetup() : void onDisablePasscode());
  // The button is already disabled below the full length. This check keeps the rule for the step
  // itself: five digits leave the user here with an error, six lead on to `confirm`.
  const onSubmitNewPasscode = () =>
    setup.first.length === PASSCODE_LENGTH
      ? change({ error: '', step: 'confirm' })
      : change({ error: `Passcode must be ${PASSCODE_LENGTH} digits` });
  // On a mismatch the step and both entries stay, so the user can correct the second entry or go
  // back to the first.
  const onConfirmPasscode = () =>
    setup.second === setup.first ? void store() : change({ error: 'Passcodes do not match' });

  if (setup.step === 'view') {
    return (
      <>
        <Card>
          <ListRow
            title="Passcode Lock"
            description={
              passcodeEnabled
                ? 'Protect Kelvaro with a 6-digit passcode when the app is locked.'
                : 'Set a 6-digit passcode for manual app unlock.'
            }
            right={
              <Switch
                accessibilityLabel="Passcode Lock"
                value={passcodeEnabled}
                disabled={isBusy}
                onValueChange={onTogglePasscode}
              />
            }
            last
          />
          <AppButton
            mode="outlined"
            disabled={!passcodeEnabled || isBusy}
            onPress={onStartPasscodeSetup}
            style={styles.reset}
          >
            Reset Passcode
          </AppButton>
        </Card>
        {setup.error ? <HelperText type="error">{setup.error}</HelperText> : null}
      </>
    );
  }

  const isNew = setup.step === 'create-new';
  // Both steps share one field, which shows and edits the entry of the current step. Its `key` is
  // the step, so React mounts a new field for the second entry and `autoFocus` applies again.
  const entry = isNew ? setup.first : setup.second;
  const hint = isNew ? 'Use numbers only.' : 'This passcode will be required when the app is locked.';
  return (
    <Card>
      <View style={styles.setup}>
        <Text variant="titleMedium">{isNew ? 'Create Passcode' : 'Confirm Passcode'}</Text>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          {isNew
            ? `Enter a ${PASSCODE_LENGTH}-digit passcode for app unlock.`
            : 'Re-enter the same passcode to finish setup.'}
        </Text>
        <PinInput
          key={setup.step}
          autoFocus
          disabled={isBusy}
          value={entry}
          onChangeText={(digits) => change(isNew ? { error: '', first: digits } : { error: '', second: digits })}
        />
        <HelperText type={setup.error ? 'error' : 'info'} visible accessibilityLiveRegion="polite" style={styles.hint}>
          {setup.error || hint}
        </HelperText>
        <AppButton
          mode="contained"
          size="lg"
          loading={isBusy}
          disabled={entry.length < PASSCODE_LENGTH || isBusy}
          onPress={isNew ? onSubmitNewPasscode : onConfirmPasscode}
        >
          {isNew ? 'Continue' : 'Confirm Passcode'}
        </AppButton>
        <AppButton
          mode="text"
          disabled={isBusy}
          onPress={() => (isNew ? setSetup(START) : change({ step: 'create-new' }))}
        >
          {isNew ? 'Cancel' : 'Back'}
        </AppButton>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  reset: { marginBottom: 12 },
  hint: { textAlign: 'center' },
  setup: { gap: 12, paddingVertical: 16 },
});
