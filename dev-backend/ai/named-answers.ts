import { counted } from '@/core/formats/text';
import { sum } from '../core/money';
import { completed, productsIn, soldIn } from '../insights/sold';
import { inventoryOf } from '../inventory/stock';
import { names, stockedVariants } from '../products/records';
import { fullName } from '../users/person';
import type { Inquiry } from './inquiry';
import { type Answer, bold, from, plain, tell } from './wording';

const shownVariants = 6;

/** One product: what is left of it, at which price, and how it sold. */
export function aboutProduct({ data, scope, period, money, subject }: Inquiry): Answer {
  const product = data.products.get(subject);
  const title = product?.title ?? '';
  const stocked = stockedVariants(data, scope.stores)
    .filter((row) => row.product === product)
    .map(({ store, variant, ...row }) => ({
      name: names(row.product, variant).short_title,
      left: inventoryOf(data, store, variant.id).available_qty,
      price: variant.price.final,
      place: scope.store === null ? `, ${plain(data.stores.get(store)?.name ?? '')}` : '',
    }));
  const left = sum(stocked, (row) => row.left);
  const sold = productsIn(data, soldIn(data, scope)).find((row) => row.title === title)?.units ?? 0;
  return tell(`${bold(plain(title))}: ${bold(counted(left, 'unit'))} left.`, {
    list: [
      ...stocked
        .slice(0, shownVariants)
        .map((row) => `${plain(row.name)}${row.place}: ${bold(row.left)} left, at ${money(row.price)}`),
      stocked.length > shownVariants && `${stocked.length - shownVariants} more on the product’s page`,
      scope.sees.sales && `Sold ${period.words}: ${bold(counted(sold, 'unit'))}`,
    ],
    evidence: from('Stock right now', ['available_qty', title, counted(left, 'unit')]),
  });
}

/** What somebody of the staff has sold. */
export function aboutSeller({ data, scope, period, money, subject }: Inquiry): Answer {
  const user = data.users.get(subject);
  const name = user ? fullName(user) : '';
  const sold = soldIn(data, scope).filter(({ sale }) => sale.sold_by === subject);
  const sales = completed(sold).length;
  const worth = scope.sees.revenue ? `, for ${bold(money(sum(sold, (one) => one.worth)))} in all` : '';
  return tell(`${plain(name)} completed ${bold(counted(sales, 'sale'))} ${period.words}${worth}.`, {
    evidence: from(`Sales ${period.words}`, ['sales_count', name, sales]),
  });
}
