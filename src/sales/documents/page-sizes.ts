import type { ReceiptTemplate } from '@/records/receipt-template';

const PIXELS_PER_MM = 96 / 25.4;
const pixels = (width: number, height: number) => ({ width: width * PIXELS_PER_MM, height: height * PIXELS_PER_MM });

/** The page sizes in pixels. */
const pageSizes = {
  A4: pixels(210, 297),
  A5: pixels(148, 210),
  letter: pixels(216, 279),
  thermal_80: pixels(80, 297),
  thermal_58: pixels(58, 297),
  custom: pixels(0, 0),
};

type PageSizeKey = keyof typeof pageSizes;

const spelling = (size: string) =>
  size
    .trim()
    .toLowerCase()
    .replace(/^(thermal)(\d+)$/, '$1_$2');

/** The page size for a stored value in any spelling. */
export function resolvePageSize(size: unknown): PageSizeKey {
  const wanted = spelling(String(size ?? ''));
  return (Object.keys(pageSizes) as PageSizeKey[]).find((key) => key.toLowerCase() === wanted) ?? 'thermal_80';
}

/** A typed length in millimetres, or 0. */
export function readMillimetres(value: unknown): number {
  const number = Number(value ?? 0);
  return Number.isFinite(number) && number > 0 ? number : 0;
}

type Paper = Partial<Pick<ReceiptTemplate, 'page_size' | 'custom_width' | 'custom_height'>>;

/** Width and height in portrait, in pixels. */
export function pageSizeDims({ page_size, custom_width, custom_height }: Paper) {
  const key = resolvePageSize(page_size);
  if (key !== 'custom') return pageSizes[key];
  const custom = pixels(readMillimetres(custom_width), readMillimetres(custom_height));
  return {
    width: custom.width || pageSizes.thermal_80.width,
    height: custom.height || pageSizes.thermal_80.height,
  };
}

/** The width of the content in pixels. */
export function contentWidth(template: ReceiptTemplate): number {
  const { width, height } = pageSizeDims(template);
  return template.orientation === 'landscape' ? height : width;
}
