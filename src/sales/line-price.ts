import { roundMoney } from '@/core/formats/money';
import type { SaleItem } from '@/records/sale';

type PricedLine = Pick<SaleItem, 'quantity' | 'total_price'>;

/** What some units of a line were sold for. Its `price` may be that of a part: a cart joins units of several prices. */
export const priceOf = ({ quantity, total_price }: PricedLine, units: number) =>
  quantity ? roundMoney((total_price * units) / quantity) : 0;

export const unitPrice = (line: PricedLine) => priceOf(line, 1);
