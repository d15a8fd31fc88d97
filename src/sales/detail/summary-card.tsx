import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { useAge } from '@/core/use-clock';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Chip2 } from '@/design/texts/chip';
import { TextLines } from '@/design/texts/text-lines';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { Sale } from '@/records/sale';
import { StoreNamed } from '@/stores/store-named';
import { dueOf, isReversedOrCancelled, owedToCustomer } from '../sale-facts';
import { statusMap } from '../sale-words';

interface SummaryCardProps {
  sale: Sale;
  mayReturn: boolean;
  /** A payment or delivery is being sent. */
  loading: boolean;
  /** A return or an exchange is being sent. */
  loadingReturns: boolean;
  onProcessSaleRecord: () => void;
  onProcessReverse: () => void;
  onProcessExchange: () => void;
}

/** The figures of a sale, and the buttons for what can be done with it. */
export function SummaryCard(props: SummaryCardProps) {
  const { sale, mayReturn, loading, loadingReturns } = props;
  const { customer } = sale;
  return (
    <AppSurface gap={12}>
      <Identity {...sale} />
      <Figures {...sale} />
      <Origin {...sale} />
      {customer?.id ? (
        <AppButton mode="tonal" onPress={() => goTo(workspaceRoutes.customer(customer.id))}>
          View customer profile
        </AppButton>
      ) : null}
      {isOpen(sale) ? (
        <AppButton
          mode="contained"
          loading={loading}
          disabled={loading || Boolean(sale.offline)}
          onPress={props.onProcessSaleRecord}
        >
          Add record
        </AppButton>
      ) : null}
      {mayReturn ? (
        <>
          <AppButton
            mode="outlined"
            loading={loadingReturns}
            disabled={loadingReturns}
            onPress={props.onProcessReverse}
          >
            Process returns/refunds
          </AppButton>
          <AppButton
            mode="outlined"
            loading={loadingReturns}
            disabled={loadingReturns}
            onPress={props.onProcessExchange}
          >
            Exchange items
          </AppButton>
        </>
      ) : null}
    </AppSurface>
  );
}

/** Money or goods are still outstanding. */
function isOpen(sale: Sale) {
  const { fulfillment_status } = sale;
  if (isReversedOrCancelled(sale)) return false;
  return dueOf(sale) > 0 || fulfillment_status === 'reserved' || fulfillment_status === 'partial_delivery';
}

function Identity({ id, sale_ref, title, status }: Sale) {
  const { colors } = useTheme();
  return (
    <View style={styles.identity}>
      <View style={styles.fill}>
        <Text variant="titleLarge" role="heading">
          {title || 'Untitled sale'}
        </Text>
        <Text variant="bodyMedium" selectable style={{ color: colors.onSurfaceVariant }}>
          {sale_ref || `Sale #${id}`}
        </Text>
      </View>
      <Chip2
        label={statusMap[status]}
        themeColor={status === 'completed' ? 'primaryContainer' : 'secondaryContainer'}
      />
    </View>
  );
}

function Figures(sale: Sale) {
  const { formatPrice } = useAppSettings();
  const { status, total_price, net_price, amount_paid, amount_refunded } = sale;
  const notKept = roundMoney(total_price - net_price);
  const amountDue = dueOf(sale);
  const dueBack = owedToCustomer(sale);
  const isReversed = status === 'partial_reversed' || status === 'reversed' || status === 'cancelled';
  return (
    <View style={styles.figures}>
      <ValueRow label="Total" value={formatPrice(total_price)} />
      {/* Without it the figures below would not add up. */}
      {notKept > 0 ? <ValueRow label="Returned or released" value={formatPrice(notKept)} /> : null}
      <ValueRow label="Paid" value={formatPrice(amount_paid)} />
      {isReversed ? <ValueRow label="Refunded" value={formatPrice(amount_refunded)} /> : null}
      {/* Somebody who gave a part back may still owe for the rest. */}
      {isReversed && amountDue === 0 ? null : <ValueRow isTotal label="Balance" value={formatPrice(amountDue)} />}
      {dueBack > 0 ? <ValueRow isTotal label="Due back" value={formatPrice(dueBack)} /> : null}
    </View>
  );
}

function Origin({ sold_at, sold_by, store }: Sale) {
  const { user } = useLocalAuth();
  const age = useAge(sold_at);
  const isOwn = sold_by !== null && sold_by.id === user?.id;
  const seller = isOwn ? 'You' : sold_by?.first_name || sold_by?.email || 'Unknown';
  return (
    <View>
      <TextLines lines={[age && `Created ${age}`, `Sold by ${seller}`]} />
      <StoreNamed storeId={store.id} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  identity: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  figures: { gap: 8 },
});
