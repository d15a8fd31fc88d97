import { formatPrice } from '@/core/formats/money';
import { dayIn, dayMs } from '../core/days';
import { lowStock, lowStockRecord } from '../products/records';
import { revenue, saleDay, salesOf } from '../sales/figures';
import type { Asker } from './asker';
import type { Answer } from './conversations';

export function answerTo(question: string, asker: Asker): Answer {
  const { data, now, stores, organization, capabilities } = asker;
  if (/stock|order/i.test(question) && capabilities.has('operations')) {
    const low = lowStock(data, stores);
    const lines = low.slice(0, 5).map((stocked) => {
      const { variant_label, available_qty } = lowStockRecord(data, stocked);
      return `- ${variant_label}: **${available_qty}** left`;
    });
    return {
      content: [`**${low.length}** products are low on stock.`, ...lines].join('\n'),
      metadata: {
        evidence: [{ source: 'Stock', metric: 'low_stock_count', label: 'Low on stock', value: low.length }],
      },
    };
  }
  if (/sale|sold|sell/i.test(question) && capabilities.has('revenue')) {
    const first = dayIn(organization.timezone, Date.parse(now) - 6 * dayMs);
    const sales = salesOf(data, stores).filter((sale) => saleDay(sale, organization) >= first);
    const sum = formatPrice(revenue(data, sales), organization.currency);
    return {
      content: `You sold **${sum}** in the last 7 days, in ${sales.length} sales.`,
      metadata: {
        evidence: [{ source: 'Sales', metric: 'net_revenue', label: 'Sold in the last 7 days', value: sum }],
      },
    };
  }
  return { content: 'I can tell you about your sales and your stock.' };
}
