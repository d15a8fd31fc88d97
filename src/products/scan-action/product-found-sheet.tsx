import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { usePermissions } from '@/core/permissions/use-permissions';
import { ActionTileGrid, type ActionTileItem } from '@/design/cards/action-grid';
import { AppSurface } from '@/design/cards/surface';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Chip2 } from '@/design/texts/chip';
import { ValueRow } from '@/design/texts/value-row';
import { Sheet } from '@/design/windows/sheet';
import { stockFigures } from '@/pos/stock-allocation';
import type { VariantPosDetail } from '@/records/variant';

interface ProductFoundSheetProps {
  visible: boolean;
  onClose: () => void;
  variant: VariantPosDetail;
  storeId: number;
  onSell: () => void;
  onAddToCart: () => void;
  onRestock: () => void;
  onShow: () => void;
  onScanAnother: () => void;
}

export function ProductFoundSheet({ visible, onClose, variant, storeId, ...actions }: ProductFoundSheetProps) {
  const { can } = usePermissions();
  const maySell = can('make_sales', storeId);
  const tiles: (ActionTileItem | false)[] = [
    maySell && { key: 'sell', label: 'Sell now', icon: 'cash-fast', onPress: actions.onSell },
    maySell && { key: 'cart', label: 'Add to cart', icon: 'cart-plus', onPress: actions.onAddToCart },
    can('adjust_inventory', storeId) && {
      key: 'stock',
      label: 'Restock',
      icon: 'package-up',
      onPress: actions.onRestock,
    },
    { key: 'details', label: 'View details', icon: 'open-in-new', onPress: actions.onShow },
  ];
  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title="Product Found"
      icon="barcode-scan"
      action={{
        label: 'Scan another product',
        mode: 'outlined',
        icon: 'barcode-scan',
        onPress: actions.onScanAnother,
      }}
    >
      <FoundVariant variant={variant} />
      <ActionTileGrid columns={2} items={tiles.filter((tile) => tile !== false)} />
    </Sheet>
  );
}

function FoundVariant({ variant }: { variant: VariantPosDetail }) {
  const { formatAmount } = useAppSettings();
  const { availableQty, unitPrice, outOfStock, lowStock } = stockFigures(variant);
  const [status, color] = outOfStock
    ? (['Out of stock', 'error'] as const)
    : lowStock
      ? (['Low stock', 'warning'] as const)
      : (['In stock', 'success'] as const);
  return (
    <AppSurface gap={12}>
      <View style={styles.heading}>
        <KvrImage source={variant.image} alt={variant.title} purpose="product" style={styles.picture} />
        <View style={styles.names}>
          <Text variant="titleMedium" role="heading">
            {variant.title}
          </Text>
          <Chip2 size="sm" variant="tonal" label={status} themeColor={color} />
        </View>
      </View>
      <ValueRow label="Available" value={availableQty} />
      <ValueRow label="Price" value={formatAmount(unitPrice)} />
      {variant.barcode ? <ValueRow label="Barcode" value={variant.barcode} /> : null}
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', gap: 16 },
  picture: { width: 92, height: 92 },
  names: { flex: 1, minWidth: 0, gap: 8, alignItems: 'flex-start' },
});
