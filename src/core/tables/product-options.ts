import type { SelectOption } from '@/records/option';

const optionsOf = (options: Record<string, string>): SelectOption[] =>
  Object.entries(options).map(([value, label]) => ({ label, value }));

export const productAttributes = optionsOf({
  size: 'Size (e.g. sm, md, lg)',
  color: 'Color (e.g. red, green)',
  dimension: 'Dimension (e.g. length, width, height)',
  weight: 'Weight (e.g. 5 kg, 3 lbs)',
  volume: 'Volume (e.g. 5 litre, gallon)',
  group_quantity: 'Group quantity (e.g. 2 dozens, a pair)',
  packaged: 'Package (e.g. box, crate, pack)',
});

export const sizeOptions = optionsOf({
  xs: 'XS',
  sm: 'SM',
  md: 'MD',
  lg: 'LG',
  xlg: 'XLG',
  '2xlg': '2XLG',
  '3xlg': '3XLG',
  custom: 'Custom size',
});

export const dimensionUnits = optionsOf({
  ft: 'Feet',
  yd: 'Yard',
  m: 'Metre',
  cm: 'Centimeter',
  in: 'Inch',
  custom: 'Custom unit',
});

export const weightUnits = optionsOf({
  mg: 'Milligram',
  g: 'Gram',
  kg: 'Kilogram',
  density: 'Density',
  t: 'Tonne',
  oz: 'Ounce',
  lb: 'Pound',
  st: 'Stone',
  custom: 'Custom unit',
});

export const volumeUnits = optionsOf({
  mL: 'Milliliter',
  L: 'Litre',
  gal: 'Gallon',
  cup: 'Cup',
  bottle: 'Bottle',
  can: 'Can',
  barrel: 'Barrel',
  custom: 'Custom unit',
});

export const groupQuantityUnits = optionsOf({
  dozen: 'Dozen',
  pair: 'Pair',
  gross: 'Gross',
  ream: 'Ream',
  custom: 'Custom unit',
});

export const packageUnits = optionsOf({
  box: 'Box',
  crate: 'Crate',
  pack: 'Pack',
  bag: 'Bag',
  custom: 'Custom unit',
});
