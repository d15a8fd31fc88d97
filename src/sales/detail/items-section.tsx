import { Fragment } from 'react';
import { Divider, Text } from 'react-native-paper';
import { sumOf } from '@/core/formats/lists';
import { useGrowingList } from '@/core/use-growing-list';
import { AppSurface } from '@/design/cards/surface';
import { AppSectionHeader } from '@/design/texts/section-header';
import type { Sale } from '@/records/sale';
import { SaleItemRow } from '../sale-item-row';

export function ItemsSection({ sale }: { sale: Sale }) {
  const units = sumOf(sale.items, ({ quantity }) => quantity);
  const lines = useGrowingList(sale.items);
  return (
    <AppSurface gap={12}>
      <AppSectionHeader title="Sale Items" action={<Text variant="labelLarge">{`${units} total`}</Text>} />
      {lines.map((item, index) => (
        <Fragment key={item.id}>
          {index > 0 ? <Divider /> : null}
          <SaleItemRow item={item} sale={sale} />
        </Fragment>
      ))}
    </AppSurface>
  );
}
