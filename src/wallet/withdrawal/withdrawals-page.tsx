import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { AppButton } from '@/design/buttons/button';
import { ListRow } from '@/design/lists/list-row';
import { PageFooter } from '@/design/page/page-footer';
import { Banner } from '@/design/states/banner';
import { Amount } from '@/design/texts/amount';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { ChoiceChips } from '@/forms/choice-chips';
import { labelIn } from '@/forms/select-options';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { ListPage } from '@/pages/list-page';
import type { Withdrawal } from '@/records/wallet';
import { useWallet, useWithdrawals } from '../queries';
import { maskAccountNumber, matchesWithdrawalFilter, statusLabel } from '../wallet-values';
import { inactiveWalletText } from '../withdrawal-rules';

const FILTERS = [
  { value: 'all', label: 'All' },
  { value: 'pending', label: 'Pending' },
  { value: 'approved', label: 'Approved' },
  { value: 'paid', label: 'Paid' },
  { value: 'rejected', label: 'Rejected' },
] as const;

type WithdrawalFilterId = (typeof FILTERS)[number]['value'];

/** The balance, and all payouts with their status. */
export function WithdrawalsPage() {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const wallet = useWallet();
  const withdrawals = useWithdrawals();
  const [filter, setFilter] = useState<WithdrawalFilterId>('all');
  return (
    <ListPage
      title="Withdrawals"
      header={{ hideActions: true }}
      list={{ ...withdrawals, data: withdrawals.data?.filter(({ status }) => matchesWithdrawalFilter(status, filter)) }}
      also={[wallet]}
      row={(withdrawal) => <WithdrawalRow {...withdrawal} />}
      isDivided
      failed="Your withdrawals could not be loaded."
      intro={
        <View style={styles.intro}>
          {wallet.data ? (
            <View>
              {wallet.data.is_active ? null : (
                <Banner variant="error" message={inactiveWalletText(wallet.data.status)} style={styles.inactive} />
              )}
              <Text variant="bodyMedium" style={{ color: colors.onSurfaceVariant }}>
                Withdrawable
              </Text>
              <Amount variant="headlineLarge" style={styles.bold}>
                {formatAmount(wallet.data.available_balance || 0)}
              </Amount>
            </View>
          ) : (
            <InsteadOfPart query={wallet} failed="Your balance could not be loaded." />
          )}
          <AppSectionHeader title="History" />
        </View>
      }
      filters={<ChoiceChips inOneRow options={FILTERS} value={filter} onChange={setFilter} />}
      empty={{
        title: 'No withdrawals yet',
        description: withdrawals.data?.length ? `Nothing matches “${labelIn(FILTERS, filter)}”.` : '',
      }}
      footer={
        <PageFooter>
          <AppButton
            size="lg"
            mode="contained"
            disabled={wallet.data?.is_active === false}
            onPress={() => goTo(workspaceRoutes.walletWithdrawalRequest())}
          >
            Withdraw
          </AppButton>
        </PageFooter>
      }
    />
  );
}

function WithdrawalRow({ amount, receive_amount, fee, status, created_at, bank_account }: Withdrawal) {
  const { formatAmount } = useAppSettings();
  const facts = [statusLabel(status), aliasDate(created_at), Number(fee) > 0 && `Fee ${formatAmount(fee)}`];
  const bank = [bank_account?.bank_name, maskAccountNumber(bank_account?.account_number)].filter(Boolean).join(' ');
  return (
    <ListRow
      bare
      titleComponent={<Amount variant="titleMedium">{formatAmount(receive_amount ?? amount)}</Amount>}
      description={[facts.filter(Boolean).join(' · '), bank].filter(Boolean).join('\n')}
    />
  );
}

const styles = StyleSheet.create({ intro: { gap: 16 }, bold: { fontWeight: '700' }, inactive: { marginBottom: 16 } });
