/*
 * Shows the state of the device lock and offers to change it or to lock at once. All lock data
 * comes from the session; the section itself holds only whether the sheet is open. Closing the
 * sheet makes the session read the biometric settings again, which then updates the text and the
 * lock row here.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useLocalAuth } from '@/core/session/auth-context';
import { Card, SectionHeader } from '@/design/cards/settings-section';
import { ListRow } from '@/design/lists/list-row';
import { DeviceLockModal } from './device-lock-modal';

/** The settings that keep others out of the app on this device. */
export function SecuritySection({ onOpenSessions }: { onOpenSessions?: () => void }) {
  const { biometricEnabled, passcodeEnabled, passcodeLockRemainingMs, refreshBiometric, lockDevice } = useLocalAuth();
  const [isSheetVisible, setIsSheetVisible] = useState(false);
  // One way to unlock is enough. Without any, the row that locks the app is disabled.
  const hasLock = passcodeEnabled || biometricEnabled;

  // Takes up what the sheet has saved once it closes.
  const refresh = useEffectEvent(() => void refreshBiometric());
  useEffect(() => {
    // The sheet starts out closed, so this also runs once when the section appears.
    if (!isSheetVisible) refresh();
  }, [isSheetVisible]);

  // A running lock-out goes before the other two states. Seconds are rounded up, so 39,200 ms
  // shows as `Locked (40s)`, and the last moment as 1s instead of 0s.
  const state =
    passcodeLockRemainingMs > 0
      ? `Locked (${Math.ceil(passcodeLockRemainingMs / 1000)}s)`
      : hasLock
        ? 'Enabled'
        : 'Disabled';

  return (
    <>
      <SectionHeader title="Privacy & Security" />
      <Card>
        <ListRow
          icon="lock-closed-outline"
          title="Device Lock"
          description="Manage biometric and passcode unlock"
          value={state}
          onPress={() => setIsSheetVisible(true)}
        />
        <ListRow
          icon="shield-checkmark-outline"
          title="Lock Device Now"
          description="Immediately lock this app on this device"
          disabled={!hasLock}
          onPress={lockDevice}
          last={!onOpenSessions}
        />
        {onOpenSessions ? (
          <ListRow
            icon="phone-portrait-outline"
            title="Active Sessions"
            description="Manage devices signed into your account"
            onPress={onOpenSessions}
            last
          />
        ) : null}
      </Card>
      <DeviceLockModal visible={isSheetVisible} onClose={() => setIsSheetVisible(false)} />
    </>
  );
}
