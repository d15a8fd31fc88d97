import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import type { Sale } from '@/records/sale';
import { heldBack } from '../sale-entry';
import { leftWithShop } from './return-rules';

/** Whoever pays out what is due may not have agreed with the customer that the shop keeps some of it. */
export function LeftWithShop({ sale }: { sale: Sale }) {
  const { formatAmount } = useAppSettings();
  const left = leftWithShop(sale);
  if (left === 0) return null;
  const notes = sale.records.flatMap((one) => (one.record_type === 'return' && !heldBack(one) && one.note) || []);
  return (
    <Text variant="bodyMedium">
      {`${formatAmount(left)} of what is due was not refunded with an earlier return. ${notes.length ? `Its note: “${notes.join('”, “')}”.` : 'Ask whoever entered that whether the shop keeps it.'}`}
    </Text>
  );
}
