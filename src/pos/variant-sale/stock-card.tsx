import { StyleSheet, View } from 'react-native';
import { AppSurface } from '@/design/lists/surface';
import { Chip2 } from '@/design/texts/chip';
import { ValueRow } from '@/design/texts/value-row';
import type { allocateStock } from '../stock-allocation';

export type Allocation = ReturnType<typeof allocateStock>;

/** The stock of the variant after this sale. */
export function StockCard({ sale }: { sale: Allocation }) {
  const beyondStock = sale.fromReserved + sale.backorderedQty;
  return (
    <AppSurface gap={8}>
      {sale.outOfStock ? (
        <Mark label="Out of stock" color="errorContainer" />
      ) : sale.lowStock ? (
        <Mark label="Low stock" color="error" />
      ) : null}
      <ValueRow label="Available After Sale" value={sale.newAvailableQty} />
      {sale.availableInCart > 0 ? <ValueRow label="In Cart" value={sale.availableInCart} /> : null}
      {sale.allowBackorder ? (
        <>
          <ValueRow label="Reserved Stock" value={sale.reservedStock - sale.fromReserved} />
          <ValueRow label="Existing Backorders" value={sale.existingBackordered} />
          {beyondStock ? <ValueRow label="To backorder" value={beyondStock} /> : null}
        </>
      ) : null}
    </AppSurface>
  );
}

const Mark = ({ label, color }: { label: string; color: 'error' | 'errorContainer' }) => (
  <View style={styles.mark}>
    <Chip2 size="sm" label={label} themeColor={color} />
  </View>
);

const styles = StyleSheet.create({ mark: { alignItems: 'flex-start' } });
