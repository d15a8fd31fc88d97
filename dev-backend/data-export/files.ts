import type { ExportFormat } from '@/records/data-export';
import type { StoredFile } from '../media/files';
import type { Table } from './tables';

const csvCell = (value: string | number) =>
  /[",\r\n]/.test(String(value)) ? `"${String(value).replaceAll('"', '""')}"` : String(value);

/** Several tables get their titles. A single one begins with its column names, as spreadsheets expect. */
function toCsv(tables: Table[]): Buffer {
  const texts = tables.map(({ title, rows }) =>
    (tables.length > 1 ? [[title], ...rows] : rows).map((row) => `${row.map(csvCell).join(',')}\r\n`).join(''),
  );
  // Spreadsheets read a CSV as UTF-8 only with this mark.
  return Buffer.from(`\uFEFF${texts.join('\r\n')}`);
}

const widestCell = 34;
const linesOnPage = 62;

/** Replaces letters that the built-in PDF fonts lack. */
const plain = (text: string | number = '') =>
  String(text)
    .normalize('NFD')
    .replaceAll(/\p{M}/gu, '')
    .replaceAll('’', "'")
    .replaceAll(/[^\x20-\x7e]/g, '?');

/** The table as lines of fixed-width text. */
function linesOf({ title, rows }: Table): string[] {
  const widths = (rows[0] ?? []).map((_, column) =>
    Math.min(widestCell, Math.max(...rows.map((row) => plain(row[column]).length))),
  );
  const toLine = (row: (string | number)[]) =>
    row
      .map((value, column) => {
        const width = widths[column] ?? 0;
        const text = plain(value).slice(0, width);
        return typeof value === 'number' ? text.padStart(width) : text.padEnd(width);
      })
      .join('  ');
  const [heads = [], ...others] = rows;
  return [plain(title), '', toLine(heads), widths.map((width) => '-'.repeat(width)).join('  '), ...others.map(toLine)];
}

/** A4 pages in landscape. */
function toPdf(tables: Table[]): Buffer {
  const pages = tables.flatMap((table) => {
    const lines = linesOf(table);
    const size = Math.min(9, 790 / (0.6 * Math.max(...lines.map(({ length }) => length))));
    return Array.from({ length: Math.ceil(lines.length / linesOnPage) }, (_, page) => {
      const texts = lines
        .slice(page * linesOnPage, (page + 1) * linesOnPage)
        .map((line) => `(${line.replaceAll(/[\\()]/g, '\\$&')}) '`);
      return `BT /F1 ${size.toFixed(2)} Tf 8.8 TL 26 575 Td\n${texts.join('\n')}\nET`;
    });
  });
  const pageIds = pages.map((_, index) => 4 + index * 2);
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pageIds.map((id) => `${id} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Courier >>',
    ...pages.flatMap((content, index) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 842 595] /Contents ${5 + index * 2} 0 R /Resources << /Font << /F1 3 0 R >> >> >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ];
  let text = '%PDF-1.4\n';
  const places = objects.map((object, index) => {
    const place = text.length;
    text += `${index + 1} 0 obj\n${object}\nendobj\n`;
    return `${String(place).padStart(10, '0')} 00000 n \n`;
  });
  const end = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${text.length}\n%%EOF\n`;
  return Buffer.from(`${text}xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.join('')}${end}`, 'latin1');
}

export function writeFile(format: ExportFormat, tables: Table[]): StoredFile {
  const bytes = format === 'csv' ? toCsv(tables) : toPdf(tables);
  const type = format === 'csv' ? 'text/csv; charset=utf-8' : 'application/pdf';
  return { type, bytes: new Uint8Array(bytes).buffer };
}
