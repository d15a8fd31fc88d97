import { StyleSheet, View } from 'react-native';
import { AppSurface } from '@/design/cards/surface';
import { Chip2 } from '@/design/texts/chip';
import { ValueRow } from '@/design/texts/value-row';
import type { allocateStock } from '../stock-allocation';

export type Allocation = ReturnType<typeof allocateStock>;

/** The stock of the variant after this sale. */
export function StockCard({ allocation }: { allocation: Allocation }) {
  const beyondStock = allocation.fromReserved + allocation.backorderedQty;
  return (
    <AppSurface gap={8}>
      {allocation.outOfStock ? (
        <Mark label="Out of stock" color="errorContainer" />
      ) : allocation.lowStock ? (
        <Mark label="Low stock" color="error" />
      ) : null}
      <ValueRow label="Available After Sale" value={allocation.newAvailableQty} />
      {allocation.availableInCart > 0 ? <ValueRow label="In Cart" value={allocation.availableInCart} /> : null}
      {allocation.allowBackorder ? (
        <>
          <ValueRow label="Reserved Stock" value={allocation.reservedStock - allocation.fromReserved} />
          <ValueRow label="Existing Backorders" value={allocation.existingBackordered} />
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
