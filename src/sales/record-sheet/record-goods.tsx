import { View } from 'react-native';
import { capitalizeStr, counted } from '@/core/formats/text';
import { useGrowingList } from '@/core/use-growing-list';
import { ListRow } from '@/design/lists/list-row';
import { KvrImage } from '@/design/pictures/kvr-image';
import type { SaleDelivery, SaleRecordItem, SaleReturn } from '@/records/sale';
import { itemName } from '../sale-facts';
import { RecordCard } from './record-card';

const deliveredHow = ({ conditions, note }: SaleRecordItem) =>
  conditions.length ? [`Condition: ${conditions.join(', ')}`, note] : [note && `Note: ${note}`];

const returnedHow = ({ conditions, reason, note }: SaleRecordItem) => [
  conditions.length && `Conditions: ${conditions.join(', ')}`,
  reason && `Reason: ${capitalizeStr(reason)}`,
  note && `Note: ${note}`,
];

/** The units of a delivery or a return, line by line. */
export function RecordGoods({ record }: { record: SaleDelivery | SaleReturn }) {
  const { record_type, status, items } = record;
  const lines = useGrowingList(items);
  const isDelivery = record_type === 'delivery';
  const describe = isDelivery ? deliveredHow : returnedHow;
  return (
    <RecordCard
      title={isDelivery ? 'Delivery Record' : 'Return Record'}
      icon={isDelivery ? 'truck-delivery' : 'cash-refund'}
      status={status}
    >
      <View>
        {lines.map((item, index) => (
          <ListRow
            key={item.id}
            iconComponent={
              <KvrImage
                source={item.sale_item.product_image}
                alt={item.sale_item.product_title}
                size={40}
                roundness="full"
              />
            }
            title={itemName(item.sale_item, '  •  ')}
            titleNumberOfLines={4}
            description={describe(item).filter(Boolean).join('\n')}
            value={counted(item.quantity, 'Item')}
            last={index === items.length - 1}
            dense
          />
        ))}
      </View>
    </RecordCard>
  );
}
