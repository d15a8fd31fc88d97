import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { WhenLoaded } from '@/pages/when-loaded';
import { useBankAccounts } from '../queries';
import { useWalletHeader } from '../wallet-kit';
import { BankAccountForm } from './bank-account-form';

/** Adds an account to be paid to, or changes one. */
export function BankAccountFormPage() {
  const { id } = useLocalSearchParams();
  const accountId = routeId(id);
  const isNew = id === undefined;
  const accounts = useBankAccounts(!isNew);
  const header = useWalletHeader();
  if (isNew) return <BankAccountForm />;
  const account = accounts.data?.find((stored) => stored.id === accountId);
  return (
    <WhenLoaded
      title="Edit Bank"
      header={header}
      query={{ ...accounts, data: account }}
      missing="This bank account could not be found."
    >
      {(stored) => <BankAccountForm account={stored} />}
    </WhenLoaded>
  );
}
