import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { Switch, Text } from 'react-native-paper';
import { useLocalAuth } from '@/core/session/auth-context';
import { useSingleAction } from '@/core/use-single-action';
import { Touchable } from '@/design/buttons/touchable';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';
import { IonGlyph } from '@/design/pictures/glyph';
import { useTheme } from '@/design/theme/use-theme';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { ModalHeader } from '@/design/windows/modal-header';
import {
  authenticateWithBiometric,
  BIOMETRIC_TIMEOUT_OPTIONS,
  type BiometricPreferences,
  DEFAULT_BIOMETRIC_PREFERENCES,
  getBiometricPreferences,
  isBiometricAvailable,
  setBiometricPreferences,
} from './biometric-preferences';
import { PasscodeSetup } from './passcode-setup';

type DeviceLockModalProps = { visible: boolean; onClose: () => void };

export function DeviceLockModal({ visible, onClose }: DeviceLockModalProps) {
  return (
    <KeyboardAwareModal visible={visible} animationType="slide" onRequestClose={onClose} safeArea>
      <ModalHeader title="Device Lock" onClose={onClose} />
      {/* Each opening starts with what is stored. */}
      {visible ? <DeviceLockSettings /> : null}
    </KeyboardAwareModal>
  );
}

function useBiometricSettings() {
  const { refreshBiometric } = useLocalAuth();
  const [preferences, setPreferences] = useState(DEFAULT_BIOMETRIC_PREFERENCES);
  const [isAvailable, setIsAvailable] = useState(false);

  useEffect(() => {
    void Promise.all([getBiometricPreferences(), isBiometricAvailable()]).then(([stored, available]) => {
      setIsAvailable(available);
      setPreferences({ ...stored, enabled: stored.enabled && available });
    });
  }, []);

  const store = async (next: BiometricPreferences) => {
    setPreferences(next);
    await setBiometricPreferences(next);
  };

  const [handleSaveBiometricPreferences, isSaving] = useSingleAction(async (next: BiometricPreferences) => {
    const available = await isBiometricAvailable();
    setIsAvailable(available);
    if (!available) {
      await store({ ...next, enabled: false });
      await refreshBiometric();
      return;
    }
    const isTurnedOn = next.enabled && !preferences.enabled;
    // Turning the scan on takes a successful scan.
    if (isTurnedOn && !(await authenticateWithBiometric('Enable biometric lock', next.allowDeviceFallback))) return;
    await store(next);
  });

  const updateBiometricPreference = (change: Partial<BiometricPreferences>) =>
    void handleSaveBiometricPreferences({ ...preferences, ...change });

  return { preferences, isAvailable, isSaving, updateBiometricPreference };
}

function DeviceLockSettings() {
  const { colors } = useTheme();
  const { passcodeEnabled } = useLocalAuth();
  const { preferences, isAvailable, isSaving, updateBiometricPreference: update } = useBiometricSettings();
  const { enabled, allowDeviceFallback, timeout } = preferences;
  const canChooseTimeout = enabled || passcodeEnabled;

  return (
    <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
      <Text variant="titleMedium" style={styles.text}>
        Unlock Methods
      </Text>
      <Text variant="bodyMedium" style={[styles.text, { color: colors.onSurfaceVariant }]}>
        Enable biometric or passcode unlock methods for added security.
      </Text>

      <SectionHeader title="Biometric" />
      <Card>
        <ListRow
          title="Biometric Lock"
          description={
            isAvailable
              ? 'Use fingerprint or face unlock when Kelvaro requests device verification.'
              : 'No biometric hardware or enrolled fingerprint/face found on this device.'
          }
          right={
            <Switch
              accessibilityLabel="Biometric Lock"
              value={enabled}
              disabled={!isAvailable || isSaving}
              onValueChange={(next) => update({ enabled: next })}
            />
          }
        />
        <ListRow
          title="Allow device passcode fallback"
          description="Use the phone’s device passcode when biometric scan is unavailable."
          disabled={!enabled}
          right={
            <Switch
              accessibilityLabel="Allow device passcode fallback"
              value={allowDeviceFallback}
              disabled={!enabled || isSaving}
              onValueChange={(next) => update({ allowDeviceFallback: next })}
            />
          }
          last
        />
      </Card>

      <SectionHeader title="Passcode" />
      <PasscodeSetup />

      <SectionHeader title="Lock Timeout" />
      {passcodeEnabled && !enabled ? (
        <Text variant="bodyMedium" style={[styles.text, styles.note, { color: colors.onSurfaceVariant }]}>
          Takes effect with Biometric Lock on.
        </Text>
      ) : null}
      <Card>
        {BIOMETRIC_TIMEOUT_OPTIONS.map(({ value, label, description }, index) => (
          <Touchable
            key={value}
            role="radio"
            aria-checked={value === timeout}
            aria-label={label}
            bleed={16}
            disabled={!canChooseTimeout || isSaving}
            onPress={() => update({ timeout: value })}
          >
            <ListRow
              icon="timer-outline"
              title={label}
              description={description}
              disabled={!canChooseTimeout}
              right={
                value === timeout ? (
                  <IonGlyph name="checkmark-circle" size={22} color={colors.primary as string} />
                ) : undefined
              }
              last={index === BIOMETRIC_TIMEOUT_OPTIONS.length - 1}
            />
          </Touchable>
        ))}
      </Card>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: 16, paddingBottom: 32 },
  text: { marginHorizontal: 16 },
  note: { marginBottom: 8 },
});
