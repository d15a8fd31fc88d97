import { useState } from 'react';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { WhenLoaded } from '@/pages/when-loaded';
import { useWallet } from '../queries';
import { type Entry, WithdrawalForm } from './withdrawal-form';

/** Requests a payout to a verified bank account. */
export function WithdrawalRequestPage() {
  const wallet = useWallet();
  // Kept here, since the form unmounts while the wallet is reloaded after a lost answer.
  const [entry, setEntry] = useState<Entry>({ amount: '' });
  const openHistory = () => goTo(workspaceRoutes.walletWithdrawals());
  const frame = {
    title: 'Withdraw',
    header: { hideActions: true, actions: [{ icon: 'history', label: 'Withdrawal history', onPress: openHistory }] },
  };
  return (
    <WhenLoaded {...frame} query={wallet} failed={entry.note ?? 'Your wallet could not be loaded.'}>
      {(ownWallet) => (
        <WithdrawalForm
          frame={frame}
          wallet={ownWallet}
          query={wallet}
          entry={entry}
          change={(part) => setEntry((now) => ({ ...now, note: undefined, ...part }))}
        />
      )}
    </WhenLoaded>
  );
}
