import { useRouter } from 'expo-router';
import { useState } from 'react';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { refreshOf } from '@/pages/page';
import { WhenLoaded } from '@/pages/when-loaded';
import type { BankAccount } from '@/records/wallet';
import { useBankAccounts, useWallet } from '../queries';
import { type Entry, WithdrawalForm } from './withdrawal-form';

/** The account that was chosen or shown, as long as it can be paid to; else the default one. */
function findTarget(accounts: BankAccount[] = [], shownId?: number) {
  const verified = accounts.filter(({ is_verified }) => is_verified);
  return verified.find(({ id }) => id === shownId) ?? verified.find(({ is_default }) => is_default) ?? verified[0];
}

/** Has money from the wallet paid to a bank account of its owner. */
export function WithdrawalRequestPage() {
  const router = useRouter();
  const wallet = useWallet();
  const known = useBankAccounts();
  // Held up here: it still stands when the wallet has to be read anew.
  const [entry, setEntry] = useState<Entry>({ amount: '' });
  // Its owner may have made another one the default just now: none is chosen from an old list.
  const isOld = entry.accountId === undefined && (known.fetchStatus !== 'idle' || known.isError);
  const accounts = isOld ? { ...known, data: undefined } : known;
  // Another phone may make another account the default: the money still goes where this page says.
  const target = findTarget(accounts.data, entry.accountId);
  if (target && target.id !== entry.accountId) setEntry({ ...entry, accountId: target.id });
  const openHistory = () => router.navigate(workspaceRoutes.walletWithdrawals());
  const frame = {
    title: 'Withdraw',
    header: { hideActions: true, actions: [{ icon: 'history', label: 'Withdrawal history', onPress: openHistory }] },
  };
  return (
    <WhenLoaded {...frame} query={wallet} failed="Your wallet could not be loaded.">
      {(ownWallet) => (
        <WhenLoaded {...frame} query={accounts} failed="Your bank accounts could not be loaded.">
          {(ownAccounts) => (
            <WithdrawalForm
              frame={{ ...frame, refresh: refreshOf([wallet, accounts]) }}
              wallet={ownWallet}
              accounts={ownAccounts}
              entry={entry}
              change={(part) => setEntry((now) => ({ ...now, ...part }))}
            />
          )}
        </WhenLoaded>
      )}
    </WhenLoaded>
  );
}
