import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { formatNumber } from '@/core/formats/value-formats';
import { userLevelHomeHref } from '@/core/routes/affiliate-accounts';
import { goTo } from '@/core/routes/go-to';
import { leavePage } from '@/core/routes/leave-page';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { ListRow, type ListRowProps } from '@/design/lists/list-row';
import type { PageHeaderProps } from '@/design/page/page-header';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import type { WalletTransaction } from '@/records/wallet';
import { signedAmount, statusLabel, transactionTitle } from './wallet-values';

/** For the `header` of a page: the cog, and "back" also where the wallet was the first page opened. */
export function useWalletHeader(): Omit<PageHeaderProps, 'title'> {
  const { hasOrganization, signupIntent, user } = useLocalAuth();
  return {
    hideActions: true,
    actions: [
      {
        icon: 'cog-outline',
        label: 'Wallet settings',
        onPress: () => goTo(workspaceRoutes.walletSettings()),
      },
    ],
    onBackPress: () => leavePage(userLevelHomeHref({ hasOrganization, signupIntent, user })),
  };
}

/** The amount with its sign. Points are a count, not money. */
export function SignedAmount({ transaction_type, amount, asset_code, variant }: SignedAmountProps) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const signed = signedAmount(transaction_type, amount);
  const text = `${signed < 0 ? '' : '+'}${asset_code === 'point' ? formatNumber(signed) : formatAmount(signed)}`;
  return (
    <Amount variant={variant} style={{ fontWeight: '700', color: signed < 0 ? colors.error : colors.primary }}>
      {text}
    </Amount>
  );
}

interface SignedAmountProps extends Pick<WalletTransaction, 'transaction_type' | 'amount' | 'asset_code'> {
  variant?: 'titleSmall' | 'headlineMedium';
}

interface TransactionRowProps extends Pick<ListRowProps, 'onPress' | 'last' | 'bare'> {
  transaction: WalletTransaction;
}

export const TransactionRow = ({ transaction, ...row }: TransactionRowProps) => {
  const { source, description, status, created_at } = transaction;
  return (
    <ListRow
      title={transactionTitle(source, description)}
      titleNumberOfLines={1}
      description={[statusLabel(status), aliasDate(created_at)].filter(Boolean).join(' · ')}
      right={<SignedAmount {...transaction} />}
      {...row}
    />
  );
};
