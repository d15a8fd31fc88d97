import type { PlatformCategoryGroup } from '@/records/store';

/** Turns a label into its value, for example "Women's clothing" into "womens_clothing". */
export const categoryValue = (label: string) =>
  label
    .toLowerCase()
    .replaceAll(/['’]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '_');

const group = (title: string, ...labels: string[]): PlatformCategoryGroup => ({
  title,
  value: categoryValue(title),
  data: labels.map((label) => ({ label, value: categoryValue(label) })),
});

export const categoryTree: PlatformCategoryGroup[] = [
  group(
    'Fashion',
    'Women’s clothing',
    'Men’s clothing',
    'Children’s clothing',
    'Shoes',
    'Bags',
    'Jewellery',
    'Fabrics',
  ),
  group('Home', 'Kitchenware', 'Bedding', 'Furniture', 'Decoration', 'Cleaning supplies'),
  group('Food and drinks', 'Groceries', 'Snacks', 'Soft drinks', 'Fresh produce', 'Frozen food', 'Bakery'),
  group('Beauty and health', 'Skin care', 'Hair care', 'Perfume', 'Medicines', 'Baby care'),
  group('Electronics', 'Phones', 'Phone accessories', 'Computers', 'Home appliances', 'Lighting'),
  group('Other', 'Stationery', 'Toys', 'Sports goods', 'Hardware', 'Car parts'),
];

export const categoryOptions = categoryTree.flatMap((entry) => entry.data);

export function categoryLabel(value: string): string {
  return categoryOptions.find((option) => option.value === value)?.label ?? value;
}
