import { StyleSheet, View } from 'react-native';
import { counted } from '@/core/formats/text';
import { useGrowingList } from '@/core/use-growing-list';
import { SimpleInfoList } from '@/design/lists/info-list';
import { SectionTitle } from '@/design/texts/section-title';
import { QuantityInput } from '@/forms/quantity-input';
import type { CheckoutValues, SaleDraft } from '../sale/sale-draft';
import { isAllBackordered, maxDelivered } from './checkout-rules';
import { ChoiceTiles } from './choice-tiles';
import type { Checkout } from './use-checkout';

const PAYMENT_METHODS: { value: CheckoutValues['payment_method']; label: string }[] = [
  { value: 'cash', label: 'Cash' },
  { value: 'card', label: 'Card' },
  { value: 'transfer', label: 'Transfer' },
];

const DELIVERY_METHODS: { value: CheckoutValues['delivery_method']; label: string }[] = [
  { value: 'pickup', label: 'Pick up' },
  { value: 'home', label: 'Home delivery' },
  // The zero-width space lets the label break after the slash.
  { value: 'shipping', label: 'Shipping (Post/\u200bCourier)' },
];

function deliveryStatuses(sale: SaleDraft, isSingleUnit: boolean) {
  const all = {
    value: 'delivered' as const,
    label: isSingleUnit ? 'Delivered' : 'All Delivered',
    disabled: sale.backordered_qty > 0,
  };
  const partial = { value: 'partial' as const, label: 'Partial Delivered', disabled: isAllBackordered(sale) };
  const none = { value: 'not_delivered' as const, label: 'Not Delivered' };
  return isSingleUnit ? [all, none] : [all, partial, none];
}

/** The last step: payment method, and what is handed over now. */
export function DeliveryStep({ checkout }: { checkout: Checkout }) {
  const { sale, lines, status, delivery } = checkout;
  const isSingleUnit = lines.length === 1 && lines[0]?.quantity === 1;
  return (
    <>
      {status === 'free' ? null : (
        <ChoiceTiles
          title="PAYMENT METHOD"
          options={PAYMENT_METHODS}
          value={checkout.paymentMethod}
          onChange={checkout.setPaymentMethod}
        />
      )}
      <ChoiceTiles
        title="DELIVERY STATUS"
        options={deliveryStatuses(sale, isSingleUnit)}
        value={delivery}
        onChange={checkout.setDelivery}
      />
      {delivery === 'partial' ? <DeliveredQuantities checkout={checkout} /> : null}
      {delivery === 'not_delivered' ? null : (
        <ChoiceTiles
          title="DELIVERY METHOD"
          options={DELIVERY_METHODS}
          value={checkout.deliveryMethod}
          onChange={checkout.setDeliveryMethod}
        />
      )}
    </>
  );
}

function DeliveredQuantities({ checkout }: { checkout: Checkout }) {
  const { sale, lines, changeDelivered } = checkout;
  const shownLines = useGrowingList(lines);
  const isSingle = lines.length === 1;
  const units = (count: number) => counted(count, 'unit');
  return (
    <View style={styles.quantities}>
      <SectionTitle title={isSingle ? 'DELIVERED QUANTITY' : 'DELIVERED QUANTITY PER ITEM'} />
      {shownLines.map((line) => (
        <QuantityInput
          key={line.vid}
          name="delivered_qty"
          label={line.label}
          data={{ delivered_qty: line.delivered_qty }}
          onChange={(_, quantity) => changeDelivered(line, quantity)}
          max={maxDelivered(line, isSingle)}
        />
      ))}
      <SimpleInfoList
        title="DELIVERY SUMMARY"
        items={[
          { title: 'Total Available', value: units(sale.available_qty) },
          { title: 'Total Delivered', value: units(sale.delivered_qty) },
          { title: 'Total Reserved', value: units(sale.reserved_qty) },
          {
            title: 'Total Backordered',
            value: units(sale.backordered_qty + sale.qty_from_reserved),
            hideUI: sale.backordered_qty === 0,
          },
        ]}
      />
    </View>
  );
}

const styles = StyleSheet.create({ quantities: { gap: 16 } });
