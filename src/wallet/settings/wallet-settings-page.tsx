import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { ListRow } from '@/design/lists/list-row';
import { ListSection } from '@/design/lists/list-section';
import { DataPage } from '@/pages/data-page';
import type { BankAccount, UserWallet } from '@/records/wallet';
import { useBankAccounts, useWallet } from '../queries';
import { maskAccountNumber } from '../wallet-values';
import { SavingsFreeze } from './savings-freeze';
import { Security } from './security';
import { useWalletChanges } from './use-wallet-changes';

/** Bank accounts, notifications, the savings freeze, the PIN and biometrics. */
export function WalletSettingsPage() {
  const accounts = useBankAccounts();
  return (
    <DataPage
      title="Wallet Settings"
      header={{ hideActions: true }}
      query={useWallet()}
      also={[accounts]}
      failed="Your wallet could not be loaded."
    >
      {(wallet) => (
        <>
          <ListSection title="Preferences">
            <ListRow
              icon="card-outline"
              title="Default Bank"
              description={accounts.data && describeBank(accounts.data)}
              onPress={() => goTo(workspaceRoutes.walletBankAccounts())}
            />
            <ListRow
              last
              icon="notifications-outline"
              title="Notifications"
              description="Choose wallet transaction alerts"
              onPress={() => goTo('/org/wallet/notifications')}
            />
          </ListSection>
          <Protection wallet={wallet} />
        </>
      )}
    </DataPage>
  );
}

function describeBank(accounts: BankAccount[]): string {
  const account = accounts.find(({ is_default }) => is_default) ?? accounts[0];
  return account ? `${account.bank_name} · ${maskAccountNumber(account.account_number)}` : 'No bank account set';
}

function Protection({ wallet }: { wallet: UserWallet }) {
  const changes = useWalletChanges(wallet);
  return (
    <>
      <SavingsFreeze wallet={wallet} changes={changes} />
      <Security wallet={wallet} changes={changes} />
      {changes.pad}
    </>
  );
}
