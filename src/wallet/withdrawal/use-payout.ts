import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { unansweredNote } from '@/core/alerts/report-failure';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useWriteReport } from '@/core/use-reported-write';
import { useSingleAction } from '@/core/use-single-action';
import type { UserWallet, WithdrawalRequest } from '@/records/wallet';
import { confirmWalletBiometric } from '../confirmation/biometric-gate';
import { useRequestWithdrawal } from '../queries';

/** Asks for the fingerprint and the PIN, where the wallet has them, then requests the payout. */
export function usePayout(
  { pin_enabled, biometric_enabled }: UserWallet,
  request: WithdrawalRequest | undefined,
  setNote: (note?: string) => void,
) {
  const router = useRouter();
  const navigation = useNavigation();
  const { showSnackbar } = useAlertOperations();
  const report = useWriteReport();
  const { mutateAsync } = useRequestWithdrawal();
  const [isPinAsked, setIsPinAsked] = useState(false);

  const [send, isSending] = useSingleAction(async (transaction_pin?: string) => {
    setIsPinAsked(false);
    if (!request) return;
    const withdraw = () =>
      mutateAsync({ ...request, transaction_pin }).catch((error) => {
        setNote(unansweredNote(error, navigation.isFocused()));
        throw error;
      });
    await report(withdraw, {
      done: { message: 'Withdrawal requested' },
      failed: { message: 'Withdrawal failed' },
      next: () => {
        if (navigation.isFocused()) router.replace(workspaceRoutes.walletWithdrawals());
      },
    });
  });

  const [submit, isConfirming] = useSingleAction(async () => {
    setNote(undefined);
    if (!(await confirmWalletBiometric('Confirm withdrawal', biometric_enabled))) {
      showSnackbar({ message: 'Biometric confirmation is required', variant: 'error' });
    } else if (pin_enabled) setIsPinAsked(true);
    else await send();
  });

  return {
    isBusy: isSending || isConfirming,
    submit,
    pad: { visible: isPinAsked, onCancel: () => setIsPinAsked(false), onSubmit: (pin: string) => void send(pin) },
  };
}
