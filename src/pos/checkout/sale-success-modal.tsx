import { useRouter } from 'expo-router';
import { Modal, ScrollView, StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { sumOf } from '@/core/formats/lists';
import { roundMoney } from '@/core/formats/money';
import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { useIsInView } from '@/design/page/use-is-in-view';
import { Glyph } from '@/design/pictures/glyph';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import type { Sale } from '@/records/sale';
import { receiptGenerationCopy } from '../sale/receipt-copy';

interface SaleSuccessModalProps {
  /** The new sale. Without one, nothing shows. */
  sale?: Sale;
  onDismiss: () => void;
}

export function statusCopy(sale: Sale): string {
  const { payment_status, fulfillment_status, status } = sale;
  if (payment_status === 'partial') return 'Partial payment recorded. You can collect the balance later.';
  if (fulfillment_status !== 'delivered' && status !== 'completed') {
    return 'Sale created. Remaining items are reserved for pickup or delivery.';
  }
  const isDone = status === 'completed' || payment_status === 'paid';
  return isDone ? 'Sale completed successfully.' : 'Sale recorded successfully.';
}

/** Confirms a sale that was created. */
export function SaleSuccessModal({ sale, onDismiss }: SaleSuccessModalProps) {
  const { colors } = useTheme();
  const settings = useSiteContext().currentStore?.settings;
  const isInView = useIsInView();
  if (!sale) return null;
  return (
    <Modal visible={isInView} transparent animationType="fade" onRequestClose={onDismiss}>
      <View style={[styles.screen, { backgroundColor: colors.backdrop }]}>
        <AppSurface padding={0} role="dialog" aria-label="Sale successful" style={styles.card}>
          <ScrollView contentContainerStyle={styles.content}>
            <View style={[styles.badge, { backgroundColor: colors.successContainer }]}>
              <Glyph name="check-circle" size={40} color={colors.success} />
            </View>
            <Text variant="titleLarge" role="heading" style={styles.centred}>
              Sale successful
            </Text>
            <Text variant="bodyMedium" style={styles.centred}>
              {`${statusCopy(sale)} ${receiptGenerationCopy(settings)}`}
            </Text>
            <Summary sale={sale} />
            <Buttons sale={sale} onDismiss={onDismiss} />
          </ScrollView>
        </AppSurface>
      </View>
    </Modal>
  );
}

function Summary({ sale }: { sale: Sale }) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const { sale_ref, title, items, quantity, total_price, amount_paid, amount_due, customer } = sale;
  const units = sumOf(items, (item) => item.quantity) || quantity;
  const balance = roundMoney(amount_due);
  return (
    <AppSurface gap={12} style={styles.wide}>
      <ValueRow label="Reference" value={sale_ref || title} />
      <Divider />
      <ValueRow label="Items" value={units} />
      <ValueRow label="Total" value={formatAmount(total_price)} />
      <ValueRow label="Paid" value={formatAmount(amount_paid)} />
      {balance > 0 ? <ValueRow label="Balance" value={formatAmount(balance)} color={colors.warning} /> : null}
      {customer?.full_name ? <ValueRow label="Customer" value={customer.full_name} /> : null}
    </AppSurface>
  );
}

function Buttons({ sale, onDismiss }: { sale: Sale; onDismiss: () => void }) {
  const router = useRouter();
  const { can } = usePermissions();
  // Cashiers may not open the store's page.
  const shop = can('manage_store') ? APP_ROUTES.orgStore : APP_ROUTES.orgPos;
  const leave = (goOn: () => void) => () => {
    onDismiss();
    goOn();
  };
  const onContinueShopping = () => {
    // Closes the sale page of the variant in the "Sell" tab.
    if (router.canDismiss()) router.dismissTo(APP_ROUTES.orgPos);
    goTo(shop);
  };
  const openSale = () => goTo(workspaceRoutes.sale(sale.id, sale.store.id || null));
  return (
    <View style={styles.wide}>
      <AppButton size="lg" mode="contained" icon="eye-outline" onPress={leave(openSale)}>
        View sale details
      </AppButton>
      <AppButton size="lg" mode="outlined" onPress={leave(onContinueShopping)}>
        Continue shopping
      </AppButton>
      <AppButton size="lg" onPress={onDismiss}>
        Close
      </AppButton>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 16 },
  card: { width: '100%', maxWidth: 420, maxHeight: '100%' },
  content: { alignItems: 'center', padding: 20, gap: 12 },
  badge: { width: 72, height: 72, borderRadius: 36, alignItems: 'center', justifyContent: 'center' },
  centred: { textAlign: 'center' },
  wide: { alignSelf: 'stretch', gap: 8 },
});
