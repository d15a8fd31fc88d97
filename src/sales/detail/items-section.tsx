import { Fragment } from 'react';
import { Divider, Text } from 'react-native-paper';
import { sumOf } from '@/core/formats/lists';
import { useGrowingList } from '@/core/use-growing-list';
import { AppSectionHeader } from '@/design/section-header';
import { AppSurface } from '@/design/surface';
import type { Sale } from '@/records/sale';
import { SaleItemRow } from '../sale-item-row';

export function ItemsSection({ sale }: { sale: Sale }) {
  const { items, fulfillment_status } = sale;
  const units = sumOf(items, ({ quantity }) => quantity);
  const lines = useGrowingList(items);
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Sale Items" action={<Text variant="labelLarge">{`${units} total`}</Text>} />
      {lines.map((item, index) => (
        <Fragment key={item.id}>
          {index > 0 ? <Divider /> : null}
          <SaleItemRow
            item={item}
            isPartialDelivery={fulfillment_status === 'partial_delivery'}
            isPartialReturned={fulfillment_status === 'partial_returned'}
          />
        </Fragment>
      ))}
    </AppSurface>
  );
}
