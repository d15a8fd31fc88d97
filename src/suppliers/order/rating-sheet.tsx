import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { FormSheet } from '@/pages/form-sheet';
import { useSaveForm } from '@/pages/use-save-form';
import type { PurchaseOrder } from '@/records/purchase-order';
import { useRateSupplier } from '../queries';
import { RATING_OPTIONS } from '../supplier-kit';

const MOST = 5;
const START = { delivery: MOST, quality: MOST, communication: MOST, pricing: MOST, comment: '' };
const ASPECTS = [
  ['delivery', 'Delivery'],
  ['quality', 'Quality'],
  ['communication', 'Communication'],
  ['pricing', 'Pricing'],
] as const;

interface RatingSheetProps {
  orgId: number;
  order: PurchaseOrder;
  visible: boolean;
  onClose: () => void;
}

/** The buyer rates the supplier of a completed order. */
export function RatingSheet({ orgId, order, visible, onClose }: RatingSheetProps) {
  const rating = useRateSupplier(orgId);
  const form = useSaveForm({
    start: START,
    save: (values) =>
      rating.mutateAsync({ supplier_organization_id: order.supplier.id, purchase_order_id: order.id, ...values }),
    done: { title: 'Thanks', message: 'Rating submitted.' },
    onSaved: onClose,
    failed: { title: 'Failed', message: 'Try again.' },
  });
  return (
    <FormSheet
      visible={visible}
      onClose={onClose}
      title="Rate supplier"
      form={form}
      action={{ label: 'Submit rating' }}
    >
      {ASPECTS.map(([aspect, label]) => (
        <SelectInput key={aspect} border options={RATING_OPTIONS} {...form.f.raw<number>(aspect, { label })} />
      ))}
      <FormTextInput multiline numberOfLines={4} {...form.f.text('comment', { label: 'Comment (optional)' })} />
    </FormSheet>
  );
}
