/*
 * Lists wallet transactions under a row of filter chips. The selected chip is the only state: it
 * is turned into filters, the filters go into the query, and a new choice thereby leads to another
 * cached list.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { ChoiceChips } from '@/forms/choice-chips';
import { ListPage } from '@/pages/list-page';
import { useWalletTransactions } from '../queries';
import { TransactionRow } from '../wallet-kit';
import { filtersFromChip, type TransactionFilterId } from '../wallet-values';

/**
 * The values are also what the route parameter `show` may hold, so renaming one affects the links
 * that pass it.
 */
const CHIPS: { value: TransactionFilterId; label: string }[] = [
  { value: 'all', label: 'All' },
  { value: 'credits', label: 'Credits' },
  { value: 'debits', label: 'Debits' },
  { value: 'pending', label: 'Pending' },
  { value: 'completed', label: 'Completed' },
];

/** The entries of the wallet, month by month. The route parameter `show` narrows them. */
export function TransactionsPage() {
  const { show } = useLocalSearchParams();
  // Read once, when the page mounts; afterwards the chip belongs to the user. 'pending' selects
  // that chip, while a missing, unknown or repeated parameter matches none and falls back to
  // 'all'.
  const [chip, setChip] = useState(() => CHIPS.find(({ value }) => value === show)?.value ?? 'all');
  return (
    <ListPage
      title="Transactions"
      header={{ hideActions: true }}
      list={useWalletTransactions(filtersFromChip(chip))}
      row={(transaction) => (
        <TransactionRow
          bare
          transaction={transaction}
          onPress={() => goTo(workspaceRoutes.walletTransaction(transaction.id))}
        />
      )}
      day={({ created_at }) => created_at}
      isByMonth
      isDivided
      filters={<ChoiceChips inOneRow options={CHIPS} value={chip} onChange={setChip} />}
      empty={{ title: 'No transactions match this filter', description: '' }}
    />
  );
}
