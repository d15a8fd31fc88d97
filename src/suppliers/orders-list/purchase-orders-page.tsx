import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useSiteContext } from '@/core/session/site-context';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { PageFooter } from '@/design/page/page-footer';
import { ChoiceChips } from '@/forms/choice-chips';
import { ListPage } from '@/pages/list-page';
import type { PurchaseOrderRole } from '../order/order-steps';
import { usePurchaseOrders } from '../queries';
import { NewOrder } from './new-order';
import { OrderCard } from './order-card';

const SIDES = [
  { value: 'buyer', label: 'As buyer' },
  { value: 'supplier', label: 'As supplier' },
] as const;

const EMPTY = {
  buyer: 'No purchase orders yet. Create one from a connected supplier.',
  supplier: 'No incoming purchase orders.',
};

export function PurchaseOrdersPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const [side, setSide] = useState<PurchaseOrderRole>(useLocalSearchParams().as === 'supplier' ? 'supplier' : 'buyer');
  const orders = usePurchaseOrders(orgId, { as: side });
  const draft = useBoolean();

  return (
    <>
      <ListPage
        title="Purchase orders"
        header={{ hideCart: true }}
        list={orders}
        search={{
          placeholder: 'Search purchase orders',
          in: ({ reference, buyer, supplier, status, items }) => [
            reference,
            side === 'buyer' ? supplier.name : buyer.name,
            status,
            ...items.map(({ title }) => title),
          ],
        }}
        filters={<ChoiceChips inOneRow options={SIDES} value={side} onChange={setSide} />}
        row={(order) => <OrderCard order={order} side={side} orgId={orgId} />}
        empty={{ title: EMPTY[side], description: '' }}
        footer={
          side === 'buyer' ? (
            <PageFooter>
              <AppButton size="lg" mode="contained" icon="plus" onPress={draft.onTrue}>
                New purchase order
              </AppButton>
            </PageFooter>
          ) : null
        }
      />
      <NewOrder orgId={orgId} visible={Boolean(draft.value)} onClose={draft.onFalse} />
    </>
  );
}
