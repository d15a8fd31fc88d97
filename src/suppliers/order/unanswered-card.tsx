import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/area-kit';
import { AppButton } from '@/design/button';
import { SectionTitle } from '@/design/page-header';
import type { PurchaseOrder } from '@/records/purchase-order';
import { inLines, isReceivable, purchaseOrderStatusActionLabel, timeOf } from './order-steps';
import type { OrderActions } from './use-order-actions';

/** What was sent of an order and may have been booked. Nothing else is received until that is known. */
export function UnansweredCard({ order, actions }: { order: PurchaseOrder; actions: OrderActions }) {
  const { unanswered, isBusy, running, take } = actions;
  if (!unanswered.length) return null;
  const isOpen = isReceivable(order);
  return (
    <SurfaceCard>
      <SectionTitle title="No answer came yet" />
      <Text variant="bodyMedium">{`Sent ${timeOf(unanswered)}:\n${inLines(order, unanswered)}`}</Text>
      <Text variant="bodyMedium">
        {isOpen
          ? 'Send it again: it counts only once. What has come since can be entered then.'
          : 'This order takes no more. Restock by hand what is missing of it below.'}
      </Text>
      {isOpen ? (
        <AppButton mode="outlined" loading={running === 'correct'} disabled={isBusy} onPress={() => take('correct')}>
          {purchaseOrderStatusActionLabel('correct')}
        </AppButton>
      ) : null}
    </SurfaceCard>
  );
}
