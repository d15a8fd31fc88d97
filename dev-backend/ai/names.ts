import { capitalize } from '@/core/formats/text';
import { grants, storesOf } from '../core/access';
import { groupBy } from '../core/lists';
import { oncePerScope } from '../insights/scope';
import { stockedVariants } from '../products/records';
import type { ProductRow, VariantRow } from '../products/rows';
import { shortTitle } from '../products/titles';
import { categoryLabel } from '../stores/categories';
import { fullName } from '../users/person';
import { isSame, wordsOf } from './words';

const goods = ['product', 'size', 'colour'] as const;

/** What figures can be narrowed to, in the order in which a sentence names it. */
export const facets = [...goods, 'customer', 'seller', 'method', 'purpose', 'supplier', 'order', 'store'] as const;
export type Facet = (typeof facets)[number];
export type Key = string | number;

export const isOfGoods = (facet: string) => goods.some((one) => one === facet);
export const isPerson = (facet: string) => facet === 'customer' || facet === 'seller';

/** What goes by a name: several products, where it is only a part of theirs. */
export interface Named {
  label: string;
  keys: Key[];
}

export interface Name extends Pick<Named, 'label'> {
  facet: Facet;
  key: Key;
  words: readonly string[];
}

const name = (facet: Facet, key: Key, label = String(key), text = label): Name => ({
  ...{ facet, key, label },
  words: wordsOf(text),
});

/** What is called in another way than it is stored. */
const spoken = [
  ...Object.entries({ small: 'S', medium: 'M', large: 'L' }).map(([text, size]) => name('size', size, size, text)),
  ...['cash', 'card', 'transfer'].map((method) => name('method', method, capitalize(method))),
  name('method', 'card', 'Card', 'pos'),
  name('method', 'transfer', 'Transfer', 'bank transfer'),
  name('product', 'Jewellery', 'Jewellery', 'jewelry'),
];

/** Goods by what tells them apart. "Bags" are all products of that category. */
export const kindOf = (product: ProductRow, variant: VariantRow) => ({
  product: [product.title, categoryLabel(product.category)],
  category: categoryLabel(product.category),
  size: shortTitle({ attributes: product.attributes.filter((trait) => trait !== 'color') }, variant),
  colour: variant.color,
});

/** Everything with a name in the books of the stores where somebody works. */
export const namesIn = oncePerScope((data, { organization, standing }): Name[] => {
  const { stores } = standing;
  const isOwn = (row: { organization: number | null }) => (row.organization ?? organization.id) === organization.id;
  const orders = data.purchaseOrders.where('buyer', organization.id);
  const lines = orders.flatMap(({ id }) => data.purchaseOrderLines.where('order', id));
  const kinds = [...stockedVariants(data, stores), ...lines.map((line) => line.goods)].map(({ product, variant }) =>
    kindOf(product, variant),
  );
  const purposes = [
    ...[...data.expenseCategories.filter(isOwn), ...data.expenseVendors.filter(isOwn)].map((row) => row.name),
    ...[...data.expenses.filter(isOwn), ...data.recurringExpenses.filter(isOwn)].map(({ title }) => title),
  ];
  const customers = grants(standing, 'customer.view')
    ? stores.flatMap((store) => data.customers.where('store', store))
    : [];
  const staff = data.members.filter(isOwn).flatMap(({ user }) => data.users.get(user) ?? []);
  const suppliers = new Set(data.relationships.where('buyer', organization.id).map(({ supplier }) => supplier));
  return [
    ...goods.flatMap((facet) => [...new Set(kinds.flatMap((kind) => kind[facet]))].map((text) => name(facet, text))),
    // Two of one name are told apart by their numbers.
    ...groupBy(customers, (row) => `${row.store} ${fullName(row)}`).flatMap(([, same]) =>
      same.map((row) => {
        const [label, isOne] = [fullName(row), same.length === 1];
        return name('customer', row.id, isOne ? label : `${label} (${row.phone || `no. ${row.id}`})`, label);
      }),
    ),
    ...staff.map((user) => name('seller', user.id, fullName(user))),
    ...[...new Set(purposes)].map((text) => name('purpose', text)),
    ...data.organizations.filter(({ id }) => suppliers.has(id)).map((row) => name('supplier', row.id, row.name)),
    ...orders.map(({ id, reference }) => name('order', id, reference)),
    ...storesOf(data, organization.id).map((store) => name('store', store.id, store.name)),
    ...spoken,
  ].filter(({ words }) => words.length);
});

export type Found = Partial<Record<Facet, Named[]>>;

/** Whether somebody who says this may mean that name: all of it is said, or what is enough of it. */
function isMeant({ facet, label, words }: Name, said: readonly string[]): boolean {
  if (!said.every((word) => words.some((known) => isSame(word, known)))) return false;
  if (said.length >= words.length || isPerson(facet)) return true;
  if (facet === 'purpose') return (said[0]?.length ?? 0) > 3;
  // "Glasses" are no kettle of glass, "beds" no sheets for them, and a "hand" isn't hand-woven.
  const isFirst =
    said.every((word, at) => word === words[at]) && said.length >= wordsOf(label.split(' ')[0] ?? '').length;
  const isHead = isSame(said.at(-1) ?? '', words.at(-1) ?? '');
  return (
    (facet === 'product' && (isFirst || isHead)) || (facet === 'supplier' && isSame(said[0] ?? '', words[0] ?? ''))
  );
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
    // "Bags" are the category of that name, rather than all products that end like it.
    const whole = all.filter((name) => name.words.length === length);
    const named = groupBy(whole.length ? whole : all, ({ label }) => label).map(([label, own]) => ({
      label,
      keys: own.map(({ key }) => key),
    }));
    if (isPerson(facet)) return [facet, named];
    const label = named.length > 3 ? said.join(' ') : named.map((one) => one.label).join(', ');
    return [facet, [{ label, keys: named.flatMap(({ keys }) => keys) }]];
  });
  return length ? { found: Object.fromEntries(found), length } : null;
}
