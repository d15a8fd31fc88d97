import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { ValueRow } from '@/design/texts/value-row';
import type { SalePayment } from '@/records/sale';
import { RecordCard } from './record-card';

/** A payment or refund with the totals before and after it. */
export function RecordPayment({ payment, salePrice }: { payment: SalePayment; salePrice: number }) {
  const { formatAmount } = useAppSettings();
  const { type, status, amount, prev_paid, prev_refunded } = payment;
  const isRefund = type === 'sale_refund';
  const rows: [label: string, value: number][] = [
    ['Total Price', salePrice],
    ['Paid Before', prev_paid],
  ];
  if (isRefund || prev_refunded) rows.push(['Refunded Before', prev_refunded]);
  if (isRefund) rows.push(['Refunded Now', amount], ['Total Refunded', roundMoney(prev_refunded + amount)]);
  else rows.push(['Paid Now', amount], ['Total', roundMoney(prev_paid - prev_refunded + amount)]);
  return (
    <RecordCard title="Payment Record" icon="credit-card-outline" status={status}>
      {rows.map(([label, value], index) => (
        <ValueRow key={label} label={label} value={formatAmount(value)} isTotal={index === rows.length - 1} />
      ))}
    </RecordCard>
  );
}
