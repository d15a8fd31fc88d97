import { grants, storesOf } from '../core/access';
import { groupBy } from '../core/lists';
import type { CustomerRow } from '../customers/rows';
import { oncePerScope } from '../insights/scope';
import { stockedVariants } from '../products/records';
import type { ProductRow, VariantRow } from '../products/rows';
import { shortTitle } from '../products/titles';
import { categoryLabel } from '../stores/categories';
import { fullName } from '../users/person';
import type { UserRow } from '../users/rows';
import { calendarWords } from './period';
import { isSame, wordsOf } from './words';

const goods = ['product', 'size', 'colour'] as const;

/** What figures can be narrowed to, in the order in which a sentence names it; "of" is a sale or an order. */
export const facets = [...goods, 'customer', 'seller', 'method', 'purpose', 'supplier', 'of', 'store'] as const;
export type Facet = (typeof facets)[number];
export type Key = string | number;

export const isOfGoods = (facet: string) => goods.some((one) => one === facet);
export const isPerson = (facet: string) => facet === 'customer' || facet === 'seller';

/** What goes by a name: several products, where it is only a part of theirs. Lines of the books hold its keys. */
export interface Named {
  label: string;
  keys: Key[];
  /** Where a customer belongs. */
  store?: number;
}

/** What figures are narrowed to. */
export type Only = Partial<Record<Facet, Named[]>>;

export interface Name extends Named {
  facet: Facet;
  words: readonly string[];
}

const name = (facet: Facet, label: string, text = label, keys: Key[] = [label]): Name => ({
  ...{ facet, label, keys },
  words: wordsOf(text),
});

/** What is called in another way than it is stored. */
const spoken = [
  ...Object.entries({ small: 'S', medium: 'M', large: 'L' }).map(([text, size]) => name('size', size, text)),
  ...['cash', 'card', 'transfer'].map((method) => name('method', method)),
  ...[name('method', 'card', 'pos'), name('method', 'transfer', 'bank transfer')],
];

/** Goods by what tells them apart. "Bags" are all products of that category. */
export const kindOf = (product: ProductRow, variant: VariantRow) => ({
  product: [product.title, categoryLabel(product.category)],
  category: categoryLabel(product.category),
  size: shortTitle({ attributes: product.attributes.filter((trait) => trait !== 'color') }, variant),
  colour: variant.color,
});

/** Two of one name are told apart by their places, or else by their numbers. */
const called = <One extends CustomerRow | UserRow>(people: One[], placeOf?: (one: One) => string | undefined) =>
  new Map(
    groupBy(people, fullName).flatMap(([name, same]) => {
      const places = new Set(same.map((one) => placeOf?.(one)));
      const markOf = (one: One) => (places.size === same.length && placeOf?.(one)) || one.phone || `no. ${one.id}`;
      return same.map((one) => [one.id, same[1] ? `${name} (${markOf(one)})` : name] as const);
    }),
  );

/** How those are called who buy and sell, as far as the asker may see them. */
export const peopleIn = oncePerScope((data, { organization, standing }) => ({
  customer: called(
    grants(standing, 'customer.view') ? standing.stores.flatMap((store) => data.customers.where('store', store)) : [],
    ({ store }) => data.stores.get(store)?.name,
  ),
  seller: called(
    data.members
      .filter((one) => one.organization === organization.id)
      .flatMap(({ user }) => data.users.get(user) ?? []),
  ),
}));

/** Everything with a name in the books of the stores where somebody works. */
export const namesIn = oncePerScope((data, scope): Name[] => {
  const { organization, standing } = scope;
  const isOwn = (row: { organization: number | null }) => (row.organization ?? organization.id) === organization.id;
  const orders = data.purchaseOrders.where('buyer', organization.id);
  const ordered = orders.flatMap(({ id }) => data.purchaseOrderLines.where('order', id)).map((line) => line.goods);
  const kinds = [...stockedVariants(data, standing.stores), ...ordered].map((one) => kindOf(one.product, one.variant));
  const titles = new Map(kinds.map(({ product: [title = '', category] }) => [title, category]));
  const suppliers = data.relationships.where('buyer', organization.id).map(({ supplier }) => supplier);
  const people = peopleIn(data, scope);
  const labels: Partial<Record<Facet, (string | null | undefined)[]>> = {
    ...Object.fromEntries(goods.map((facet) => [facet, kinds.flatMap((kind) => kind[facet])])),
    seller: [...people.seller.values()],
    purpose: [
      ...[...data.expenseCategories.filter(isOwn), ...data.expenseVendors.filter(isOwn)].map((row) => row.name),
      ...[...data.expenses.filter(isOwn), ...data.recurringExpenses.filter(isOwn)].map(({ title }) => title),
    ],
    supplier: suppliers.map((id) => data.organizations.get(id)?.name),
    of: orders.map(({ reference }) => reference),
  };
  return [
    ...facets.flatMap((facet) =>
      [...new Set(labels[facet])].flatMap((label) => (label ? name(facet, label, label.replace(/ \(.*/, '')) : [])),
    ),
    ...standing.stores.flatMap((store) =>
      data.customers.where('store', store).flatMap((one) => {
        const label = people.customer.get(one.id);
        return label ? { ...name('customer', label, fullName(one)), store } : [];
      }),
    ),
    // "Leather shoes" are whatever begins like that among the shoes, unless something is called so.
    ...[...titles]
      .map(([title, category]) => name('product', title, `${title.split(' ')[0]} ${category}`, [title]))
      .filter(({ words }) => ![...titles.keys()].some((one) => isSame(wordsOf(one).join(' '), words.join(' ')))),
    ...storesOf(data, organization.id).map((store) => name('store', store.name, store.name, [store.id])),
    ...spoken,
  ].filter(({ words }) => words.length);
});

export type Found = Partial<Record<Facet, Named[]>>;

/** Whether somebody who says this may mean that name: all of it is said, or what is enough of it. */
function isMeant({ facet, label, words }: Name, said: readonly string[]): boolean {
  if (!said.every((word) => words.some((known) => isSame(word, known)))) return false;
  if (said.length >= words.length || isPerson(facet)) return true;
  if (facet === 'purpose' || facet === 'supplier')
    return (said[0]?.length ?? 0) > 3 && !calendarWords.includes(said[0] ?? '');
  // What is only called like that is said whole.
  if (words !== wordsOf(label)) return false;
  // "Glasses" are no kettle of glass, "beds" no sheets for them, and a "hand" isn't hand-woven.
  const least = wordsOf(label.split(' ')[0] ?? '').length;
  const isFirst = said.length >= least && said.every((word, at) => word === words[at]);
  return facet === 'product' && (isFirst || isSame(said.at(-1) ?? '', words.at(-1) ?? ''));
}

/** The longest name with which some words begin, and whatever goes by it. */
export function nameAt(names: readonly Name[], words: readonly string[]): { found: Found; length: number } | null {
  const near = names.filter((name) => name.words.some((known) => isSame(words[0] ?? '', known)));
  const length = words.findLastIndex((_, at) => near.some((name) => isMeant(name, words.slice(0, at + 1)))) + 1;
  const said = words.slice(0, length);
  const found = groupBy(
    near.filter((name) => length && isMeant(name, said)),
    ({ facet }) => facet,
  ).map(([facet, all]) => {
    if (isPerson(facet)) return [facet, all];
    const labels = [...new Set(all.map((one) => one.label))];
    const whole = labels.find((one) => isSame(wordsOf(one).join(' '), said.join(' ')));
    const label = whole ?? (labels.length > 3 ? said.join(' ') : labels.join(', '));
    return [facet, [{ label, keys: all.flatMap(({ keys }) => keys) }]];
  });
  return length ? { found: Object.fromEntries(found), length } : null;
}
