import { buildReceiptTheme, type ThemeColors } from '@/design/theme/theme';
import type { DocumentContent } from './document-content';
import { html, Markup } from './markup';
import { pageSizeDims } from './page-sizes';
import { buildPageStyle, type PageSettings, paperOf, rollLength } from './page-style';
import { generateQrDataUri } from './qr-code';
import { type Cells, type Column, type Row, type Section, sectionsOf } from './sections';

/**
 * Font sizes and spaces in pixels, by the width of the paper. Small paper needs smaller ones, or the sums are cut off.
 */
const SCALES = [
  { from: 600, type: 16, pad: 16, gap: 32, item: '35%' },
  { from: 400, type: 12, pad: 6, gap: 16, item: '35%' },
  { from: 250, type: 11, pad: 3, gap: 8, item: '100%' },
  { from: 0, type: 10, pad: 3, gap: 6, item: '100%' },
] as const;
type Scale = (typeof SCALES)[number];

function scaleOf({ template }: DocumentContent): Scale {
  const { width, height } = pageSizeDims(template);
  return SCALES.find(({ from }) => Math.min(width, height) > from) ?? SCALES[0];
}

const styles = ({ type, pad, gap, item }: Scale, { outline, outlineVariant, textSecondary }: ThemeColors) => `
* { box-sizing: border-box; unicode-bidi: plaintext; }
body { margin: 0; padding: 20px; box-decoration-break: clone; font: ${type}px/1.25 Arial, sans-serif; color: #1f2937; print-color-adjust: exact; -webkit-print-color-adjust: exact; }
h2, p { margin: 0; }
table { width: 100%; border-collapse: collapse; }
.page { display: flex; flex-direction: column; }
.after { margin-bottom: ${gap}px; }
.after-business { margin-bottom: 8px; }
.muted { color: ${textSecondary}; }
.row { display: flex; justify-content: space-between; align-items: center; gap: ${pad}px; break-inside: avoid; }
.label { flex: 1; min-width: 0; text-align: left; overflow-wrap: anywhere; }
.value { max-width: 65%; text-align: right; overflow-wrap: anywhere; }
.whole { white-space: nowrap; }
.padded { padding: ${pad}px; }
.column { display: flex; flex-direction: column; gap: ${pad}px; }
.logo { max-width: 48px; max-height: 40px; border-radius: 80px; margin-bottom: ${pad / 2}px; }
.centred { display: flex; justify-content: center; }
.note { text-align: center; white-space: pre-line; overflow-wrap: anywhere; }
.business { text-align: center; overflow-wrap: anywhere; }
.business hr { width: 40px; margin: 12px auto; border: 0; border-top: 2px solid ${outline}; }
.frame { border: 1px solid ${outlineVariant}; border-radius: 12px; overflow: hidden; }
.together { break-inside: avoid; }
.title { font-weight: bold; }
.title, .divider { break-after: avoid; }
.divider { height: 1px; background: #eee; }
tr { border-bottom: 1px solid #eee; break-inside: avoid; }
th, td { padding: ${pad}px; vertical-align: middle; white-space: nowrap; }
.rule { border: 0; }
.rule td { padding: 0; }
.col-item { width: ${item}; text-align: left; white-space: normal; overflow-wrap: anywhere; }
.col-qty { text-align: right; }
.col-price { width: 15%; text-align: right; }
`;

const divider = html`<div class="divider"></div>`;

const rowHtml = ({ label, value, printed = value }: Row) =>
  html`<div class="row"><span class="label muted">${label}</span><span class="value">${printed}</span></div>`;

const CELL_CLASSES: Partial<Record<Column, string>> = {
  ITEMS: 'col-item',
  QUANTITY: 'col-qty',
  DELIVERED: 'col-qty',
  UNIT: 'col-price',
  TOTAL: 'col-price',
};

function tableHtml({ columns, lines, totals }: Extract<Section, { kind: 'table' }>): Markup {
  const line = (cells: Cells) =>
    html`<tr>${columns.map((column) => html`<td class="${CELL_CLASSES[column]}">${cells[column]}</td>`)}</tr>`;
  return html`<div class="frame"><table>
<thead><tr>${columns.map((column) => html`<th class="${CELL_CLASSES[column]}">${column}</th>`)}</tr></thead>
<tbody>${lines.map(line)}</tbody>
<tbody class="together"><tr class="rule"><td colspan="${columns.length}">${divider}</td></tr>${line({})}${totals.map(line)}</tbody>
</table></div>`;
}

function codeHtml({ value, size }: Extract<Section, { kind: 'code' }>, { tertiary }: ThemeColors): Markup {
  const picture = generateQrDataUri(value, tertiary);
  return html`<div class="centred"><img src="${picture}" width="${size}" height="${size}" alt="QR Code"></div>`;
}

function sectionHtml(section: Section, colors: ThemeColors): Markup {
  switch (section.kind) {
    case 'heading':
      return html`<div class="row padded muted"><span>${section.date}</span><span class="whole">${section.reference}</span></div>`;
    case 'logo':
      // No alternative text and no size: a logo that fails to load leaves no trace.
      return html`<div class="centred"><img src="${section.address}" alt="" class="logo"></div>`;
    case 'business':
      return html`<div class="business"><h2>${section.name}</h2><p class="muted">${section.address}</p><p class="muted">${section.contacts}</p><hr><p>${section.title}</p></div>`;
    case 'rows':
      return html`<div class="padded column">${section.rows.map(rowHtml)}</div>`;
    case 'box': {
      // A long list may break across pages, but its totals stay together.
      const blocks = section.blocks.map((rows, index) => {
        const together = index === section.blocks.length - 1 || rows.length < 10 ? 'together' : '';
        return html`${divider}<div class="padded column ${together}">${rows.map(rowHtml)}</div>`;
      });
      return html`<div class="frame"><p class="title padded">${section.title}</p>${blocks}</div>`;
    }
    case 'table':
      return tableHtml(section);
    case 'code':
      return codeHtml(section, colors);
    case 'note':
      return html`<div class="note"><span>${section.text}</span></div>`;
  }
}

function settingsOf(content: DocumentContent): PageSettings {
  const { page_size, orientation, custom_width, custom_height } = content.template;
  const size = String(page_size || 'a4');
  const isCustom = size.toLowerCase() === 'custom';
  return { size, orientation, width: custom_width, height: isCustom ? custom_height : rollLength(content) };
}

const SPACE_AFTER: Record<string, string> = { HEADER: '', LOGO: '', BUSINESS_INFO: 'after-business' };

/** The document as one HTML page at the size of its paper. */
export function buildDocumentHtml(content: DocumentContent): string {
  const scale = scaleOf(content);
  const { colors } = buildReceiptTheme(content.organization.brand_color);
  // Till printers print black only: other colours would turn letters and codes into dots.
  if (scale.from < 400) Object.assign(colors, { textSecondary: '#000000', tertiary: '#ffffff' });
  const style = new Markup(buildPageStyle(settingsOf(content)) + styles(scale, colors));
  const sections = sectionsOf(content);
  const blocks = sections.map(({ id, section }, index) => {
    const space = index === sections.length - 1 ? '' : (SPACE_AFTER[id] ?? 'after');
    return html`<div class="${space}">${sectionHtml(section, colors)}</div>\n`;
  });
  return html`<!doctype html>
<head><meta charset="utf-8"><title>${content.title}</title><style>${style}</style></head>
<body><div class="page">${blocks}</div></body>`.text;
}

/** The page and its paper size, for the printer. */
export const printablePage = (content: DocumentContent) => {
  const { width, height } = paperOf(settingsOf(content));
  return { html: buildDocumentHtml(content), width, height };
};
