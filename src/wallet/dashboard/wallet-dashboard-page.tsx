/*
 * Draws the wallet page from two queries. The wallet query drives the page through DataPage, and
 * its record is spread into the balance and asset parts, so these render only with data. The
 * transactions query is handed to the page as well as to the recent activity part, which tells
 * loading or failure apart from an empty list. The parts keep no state of their own: presses only
 * navigate, and a withdrawal can be started only while the wallet is active.
 */
import type { Href } from 'expo-router';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppButton } from '@/design/buttons/button';
import { Touchable } from '@/design/buttons/touchable';
import { AppSurface } from '@/design/cards/surface';
import { ListSection } from '@/design/lists/list-section';
import { PageFooter } from '@/design/page/page-footer';
import { Banner } from '@/design/states/banner';
import { EmptyState } from '@/design/states/empty-message';
import { Amount } from '@/design/texts/amount';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { DataPage } from '@/pages/data-page';
import { InsteadOfPart } from '@/pages/instead-of-data';
import type { UserWallet } from '@/records/wallet';
import { useWallet, useWalletTransactions } from '../queries';
import { TransactionRow, useWalletHeader } from '../wallet-kit';
import { getAssetBalance } from '../wallet-values';

/**
 * The cut is made here and not in the request: the query asks for the unfiltered transactions and
 * the first five are kept in the order they arrive.
 */
const SHOWN = 5;

/** Balances, the latest entries, and the way to a withdrawal. */
export function WalletDashboardPage() {
  const wallet = useWallet();
  // One result serves both DataPage and RecentActivity, so the two cannot disagree about its
  // state.
  const transactions = useWalletTransactions();
  // The footer is built before there is data, so it reads the wallet through `?.`: while nothing
  // is loaded `is_active` is undefined and the button stays disabled. The children function runs
  // with loaded data and needs no such guard.
  return (
    <DataPage
      title="Wallet"
      header={useWalletHeader()}
      query={wallet}
      also={[transactions]}
      failed="Your wallet could not be loaded."
      footer={
        <PageFooter>
          <AppButton
            size="lg"
            mode="contained"
            disabled={!wallet.data?.is_active}
            onPress={() => goTo(workspaceRoutes.walletWithdrawalRequest())}
          >
            Withdraw
          </AppButton>
        </PageFooter>
      }
    >
      {(data) => (
        <>
          {data.is_active ? null : (
            <Banner
              variant="error"
              message={`This wallet is ${data.status || 'unavailable'}. Withdrawals are disabled.`}
            />
          )}
          <Balance {...data} />
          <Links />
          <RecentActivity transactions={transactions} />
          <Assets {...data} />
        </>
      )}
    </DataPage>
  );
}

/**
 * A missing balance is formatted as 0. That is only sound because this part is not drawn before
 * the wallet has loaded.
 */
function Balance({ available_balance, pending_balance }: UserWallet) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  // `show` preselects a chip on the transactions page, so 'pending' must stay one of the chip
  // values there. The handlers call this inside an arrow function; passed directly, it would take
  // the press event for `show`.
  const open = (show?: string) => goTo(routeHref(APP_ROUTES.orgWalletTransactions, { show }));
  return (
    <AppSurface padding={0}>
      <Touchable onPress={() => open()} style={styles.balance}>
        <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
          Available Balance
        </Text>
        <Amount variant="headlineLarge" style={styles.bold}>
          {formatAmount(available_balance || 0)}
        </Amount>
      </Touchable>
      <Touchable onPress={() => open('pending')} style={styles.pending}>
        <ValueRow label="Pending" value={formatAmount(pending_balance || 0)} />
      </Touchable>
    </AppSurface>
  );
}

function Links() {
  // Returns a handler, so that navigation happens on the press and not during rendering.
  const go = (page: Href) => () => goTo(page);
  // Large letters need a row for each button.
  const half = { minWidth: 150 * useWindowDimensions().fontScale };
  // At a font scale of 1 both buttons fit into one row from 150 + 12 + 150 = 312 points. At 1.5
  // they need 225 + 12 + 225 = 462, so on a narrower screen the second wraps below the first.
  return (
    <View style={styles.links}>
      <AppButton mode="outlined" fullWidth style={half} onPress={go(APP_ROUTES.orgWalletWithdrawals)}>
        Withdrawals
      </AppButton>
      <AppButton mode="outlined" fullWidth style={half} onPress={go(APP_ROUTES.orgWalletBankAccounts)}>
        Bank Accounts
      </AppButton>
    </View>
  );
}

function Assets({ assets }: UserWallet) {
  const { formatAmount } = useAppSettings();
  // `as const` keeps each entry a pair of label and balance. Without it the entries would widen to
  // plain arrays and the types of the two would mix.
  const balances = [
    ['Cash', formatAmount(getAssetBalance(assets, 'cash'))],
    ['Credits', formatAmount(getAssetBalance(assets, 'credit'))],
    // A count, not money.
    ['Points', getAssetBalance(assets, 'point')],
  ] as const;
  // The label doubles as the key, so labels must differ. Each row opens the same transactions
  // route, whichever asset it names.
  return (
    <ListSection title="Assets">
      {balances.map(([label, balance]) => (
        <Touchable
          key={label}
          bleed={16}
          onPress={() => goTo(workspaceRoutes.walletTransactions())}
          style={styles.asset}
        >
          <ValueRow label={label} value={balance} />
        </Touchable>
      ))}
    </ListSection>
  );
}

function RecentActivity({ transactions }: { transactions: ReturnType<typeof useWalletTransactions> }) {
  // Stays undefined until there is data, which is how the part below tells "not loaded" from
  // "empty". `slice` copies, so the cached list is left as it is.
  const latest = transactions.data?.slice(0, SHOWN);
  return (
    <ListSection
      title="Recent Activity"
      actionLabel="View All"
      onAction={() => goTo(workspaceRoutes.walletTransactions())}
    >
      {latest?.map((transaction, index) => (
        <TransactionRow
          key={transaction.id}
          transaction={transaction}
          onPress={() => goTo(workspaceRoutes.walletTransaction(transaction.id))}
          last={index === latest.length - 1}
        />
      )) ?? <InsteadOfPart query={transactions} failed="The latest transactions could not be loaded." />}
      {latest?.length === 0 ? (
        <EmptyState
          message="No transactions yet"
          actionLabel="Refer & Earn"
          onAction={() => goTo(APP_ROUTES.orgAffiliate)}
        />
      ) : null}
    </ListSection>
  );
}

/**
 * The balance surface has no padding, so each pressable area brings its own and reaches the edges
 * of the card.
 */
const styles = StyleSheet.create({
  bold: { fontWeight: '700' },
  balance: { padding: 16, paddingBottom: 8, gap: 4 },
  pending: { paddingHorizontal: 16, paddingVertical: 12 },
  links: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  asset: { paddingVertical: 12 },
});
