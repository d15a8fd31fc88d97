import { useState } from 'react';
import { failureText } from '@/core/requests/api-error';
import {
  useBankAccounts,
  useIsPayingOut,
  useRequestWithdrawal,
  useWallet,
  useWithdrawalFeePreview,
} from '@/wallet/queries';
import type { OwnerCheck } from '@/wallet/withdrawal/payout';
import { evaluateWithdrawalRequest, mergeWithdrawalPreview } from '@/wallet/withdrawal-rules';

/** What the page on which money is withdrawn knows and can do. */
export function useWithdrawalPage() {
  const [amount, enter] = useState(0);
  const text = amount ? amount.toFixed(2) : '';
  const wallet = useWallet();
  const accounts = useBankAccounts();
  const terms = useWithdrawalFeePreview(text);
  const bank = accounts.data?.find(({ is_verified }) => is_verified);
  const request = useRequestWithdrawal();
  const isPayingOut = useIsPayingOut();
  const { canSubmit, reasons, fee } = evaluateWithdrawalRequest({
    frozen: !wallet.data?.is_active,
    walletStatus: wallet.data?.status,
    amount,
    available: Number(wallet.data?.available_balance),
    bank,
    preview: mergeWithdrawalPreview(terms.data, wallet.data?.withdrawal),
    previewError: terms.error?.message,
  });
  return {
    amount,
    enter,
    queries: [wallet, accounts, terms],
    /** When the older of the two was read that a payout rests on. */
    readAt: Math.min(wallet.dataUpdatedAt, terms.dataUpdatedAt),
    reasons,
    /** Where the money goes, and what that costs. */
    shown: { account: bank?.account_number, fee },
    mayPress: canSubmit && !isPayingOut,
    wantsPin: Boolean(wallet.data?.pin_enabled),
    /** Gives "made", or why not in the words that the user reads. */
    press: async (owner: OwnerCheck): Promise<string> => {
      try {
        if (!wallet.data || !bank || fee === undefined) throw new Error('The page offers nothing.');
        await request.mutateAsync({
          amount: text,
          about: 'Withdrawal',
          account: bank,
          fee,
          wallet: wallet.data,
          owner,
        });
        return 'made';
      } catch (error) {
        return failureText(error, 'Withdrawal failed');
      }
    },
  };
}
