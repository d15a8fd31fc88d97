/*
 * Turns the freeze switch into a confirmed request. Switching on opens a sheet for the number of
 * months, switching off asks a question whose text depends on the term. Both then go through
 * `changes.requireAuthThen`, which is given the function that sends the request with the PIN. The
 * switch shows the status of the wallet record, not the press, so a cancelled dialog leaves it
 * where it was.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Text } from 'react-native-paper';
import { confirm } from '@/core/alerts/confirm';
import { ListSection } from '@/design/lists/list-section';
import { useTheme } from '@/design/theme/use-theme';
import { Sheet } from '@/design/windows/sheet';
import { ChoiceChips } from '@/forms/choice-chips';
import type { FreezeMonths, UserWallet } from '@/records/wallet';
import { useSelfFreezeWallet } from '../queries';
import {
  canUnfreezeFreely,
  describeFreeze,
  FREEZE_DURATION_OPTIONS,
  formatWalletDate,
  freezeDurationLabel,
} from './freeze-terms';
import { ProtectionSwitch } from './protection-switch';
import type { WalletChanges } from './use-wallet-changes';

const EARLY = {
  title: 'Request early unfreeze?',
  message:
    'Your savings term has not ended yet. Unfreeze will take 7 days to process. Withdrawals stay blocked until then.',
  confirmLabel: 'Request unfreeze',
};
const IN_TIME = {
  title: 'Unfreeze wallet?',
  message: 'Your savings term has ended. The wallet will unfreeze immediately.',
  confirmLabel: 'Unfreeze now',
};
const PIN_NEEDED = 'Enter your transaction PIN to continue.';

/** The switch that locks the wallet for some months, with its dialogs. */
export function SavingsFreeze({ wallet, changes }: { wallet: UserWallet; changes: WalletChanges }) {
  const { colors } = useTheme();
  const { mutateAsync } = useSelfFreezeWallet();
  const [isChoosing, setIsChoosing] = useState(false);
  const { status, freeze_unlock_at, unfreeze_scheduled_at } = wallet;
  // 'frozen' is not in this list, or the wallet could not be unfrozen here. A scheduled unfreeze
  // is, so that it cannot be requested twice.
  const isLocked = status === 'suspended' || status === 'closed' || Boolean(unfreeze_scheduled_at);

  /** Returns the success message. Only the reply says whether an early unfreeze was scheduled. */
  async function runFreeze(frozen: boolean, pin?: string, months?: FreezeMonths): Promise<string> {
    // `months` is only given when freezing; for an unfreeze it is undefined.
    const reply = await mutateAsync({ frozen, duration_months: months, transaction_pin: pin });
    if (frozen) return 'Wallet frozen';
    // The message follows the reply and not the clock of the device, which may disagree with the
    // backend about whether the term has ended.
    const openFrom = reply?.unfreeze_scheduled_at;
    return openFrom ? `Unfreeze scheduled for ${formatWalletDate(openFrom)}` : 'Wallet unfrozen';
  }

  function onRequestFreeze(months: FreezeMonths) {
    // The sheet closes first, so that it is not left open behind the confirmation.
    setIsChoosing(false);
    void changes.requireAuthThen('Confirm freeze wallet', {
      title: 'Confirm freeze',
      subtitle: PIN_NEEDED,
      // The chosen months are held by this closure while the user confirms.
      send: (pin) => runFreeze(true, pin, months),
      failed: 'Failed to freeze',
    });
  }

  async function onRequestUnfreeze() {
    // The local time only picks the wording. A refusal ends here, before any PIN is asked for or
    // anything is sent.
    if (!(await confirm(canUnfreezeFreely(freeze_unlock_at) ? IN_TIME : EARLY))) return;
    await changes.requireAuthThen('Confirm unfreeze wallet', {
      title: 'Confirm unfreeze',
      subtitle: PIN_NEEDED,
      send: (pin) => runFreeze(false, pin),
      failed: 'Failed to unfreeze',
    });
  }

  // Neither branch changes the switch directly; it moves once the wallet record has a new status.
  const onToggleFreeze = (isWanted: boolean) => (isWanted ? setIsChoosing(true) : void onRequestUnfreeze());

  return (
    <ListSection title="Savings freeze">
      <Text variant="bodyMedium" style={[styles.note, { color: colors.onSurfaceVariant }]}>
        Freeze your wallet for 1–12 months to help earnings accumulate. After the term you can unfreeze immediately.
        Early unfreeze takes 7 days to process.
      </Text>
      <ProtectionSwitch
        icon="lock-closed-outline"
        title="Freeze Wallet"
        description={describeFreeze(wallet)}
        value={status === 'frozen'}
        disabled={isLocked || changes.isBusy}
        onChange={onToggleFreeze}
      />
      <FreezeDurationModal visible={isChoosing} onCancel={() => setIsChoosing(false)} onConfirm={onRequestFreeze} />
    </ListSection>
  );
}

interface FreezeDurationModalProps {
  visible: boolean;
  onCancel: () => void;
  onConfirm: (months: FreezeMonths) => void;
}

/**
 * Stays mounted while hidden, so a choice made before cancelling is still there when the sheet
 * opens again.
 */
function FreezeDurationModal({ visible, onCancel, onConfirm }: FreezeDurationModalProps) {
  // The starting value has to be one of the offered durations, or no chip would be selected.
  const [months, setMonths] = useState<FreezeMonths>(3);
  return (
    <Sheet
      visible={visible}
      onClose={onCancel}
      title="Freeze to save"
      action={{ label: 'Continue', onPress: () => onConfirm(months) }}
    >
      <Text variant="bodyMedium">
        Lock your wallet so earnings can accumulate for something tangible. After your term ends you can unfreeze
        immediately. If you unfreeze earlier, it takes 7 days to process.
      </Text>
      <Text variant="labelLarge">Freeze for</Text>
      <ChoiceChips
        options={FREEZE_DURATION_OPTIONS.map((value) => ({ value, label: freezeDurationLabel(value) }))}
        value={months}
        onChange={setMonths}
      />
    </Sheet>
  );
}

const styles = StyleSheet.create({ note: { paddingTop: 16, paddingBottom: 4 } });
