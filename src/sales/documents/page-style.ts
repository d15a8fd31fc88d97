import { sumOf } from '@/core/formats/lists';
import { itemName } from '../sale-facts';
import type { DocumentContent } from './document-content';
import { readMillimetres } from './page-sizes';

export interface PageSettings {
  /** The stored page size of a template. */
  size: string;
  orientation: string;
  /** In millimetres, as is `height`. */
  width?: number | string | null;
  height?: number | string | null;
}

const A4 = { name: 'A4', width: 210, height: 297 };
const SHEETS = new Map([
  ['a4', A4],
  ['a5', { name: 'A5', width: 148, height: 210 }],
  ['letter', { name: 'Letter', width: 215.9, height: 279.4 }],
]);
const ROLLS = new Map([
  ['thermal_58', 58],
  ['thermal_80', 80],
]);

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most);

/** The paper in millimetres, and its CSS page size. Only numbers and known words enter the CSS. */
export function paperOf({ size, orientation, width, height }: PageSettings) {
  const key = size.toLowerCase();
  const isLandscape = orientation === 'landscape';
  const measured = (across: number, down: number) => ({ width: across, height: down, rule: `${across}mm ${down}mm` });

  if (key === 'custom') return measured(readMillimetres(width) || 80, readMillimetres(height) || 297);
  const roll = ROLLS.get(key);
  if (roll) {
    const length = between(120, readMillimetres(height) || 297, 2000);
    return isLandscape ? measured(length, roll) : measured(roll, length);
  }
  const sheet = SHEETS.get(key) ?? { ...A4, name: /^[\w-]+$/.test(size) ? size : A4.name };
  return {
    width: isLandscape ? sheet.height : sheet.width,
    height: isLandscape ? sheet.width : sheet.height,
    rule: `${sheet.name} ${isLandscape ? 'landscape' : 'portrait'}`,
  };
}

/** The CSS rule for the paper size. */
export const buildPageStyle = (settings: PageSettings): string =>
  `@page { size: ${paperOf(settings).rule}; margin: 0; }`;

const linesIn = (records: { items: unknown[] }[]) => sumOf(records, ({ items }) => items.length);

/** Extra length for texts that wrap. */
const overlong = (text: string, room: number) => 4 * Math.ceil(Math.max(0, text.length - room) / 20);

/** The length of a document on a till roll, in millimetres. */
export function rollLength({ template, sale, payments, deliveries, returns }: DocumentContent): number {
  const length =
    70 +
    14 * template.sections.length +
    12 * sale.items.length +
    8 * payments.length +
    10 * (linesIn(deliveries) + linesIn(returns)) +
    sumOf(sale.items, (item) => overlong(itemName(item), 40)) +
    overlong(`${sale.customer?.full_name ?? ''}${sale.customer?.address ?? ''}`, 40);
  return between(180, length, 2000);
}
