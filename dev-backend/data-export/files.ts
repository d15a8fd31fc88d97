import { buffer } from 'node:stream/consumers';
import { unparse } from 'papaparse';
import type { ExportFormat } from '@/records/data-export';
import type { StoredFile } from '../media/files';
import type { Table } from './tables';

/** Several tables get their titles. A single one begins with its column names, as spreadsheets expect. */
function toCsv(tables: Table[]): Uint8Array {
  const texts = tables.map(({ title, rows }) => unparse(tables.length > 1 ? [[title], ...rows] : rows));
  // Spreadsheets read a CSV as UTF-8 only with this mark.
  return new TextEncoder().encode(`\uFEFF${texts.join('\r\n\r\n')}`);
}

/** The built-in PDF fonts have no letters like "ọ". */
const plain = (value: string | number) => String(value).normalize('NFD').replaceAll(/\p{M}/gu, '');

async function toPdf(tables: Table[]): Promise<Uint8Array> {
  const { default: PdfDocument } = await import('pdfkit');
  const pdf = new PdfDocument({ size: 'A4', layout: 'landscape', margin: 30 });
  for (const { title, rows } of tables) {
    pdf.fontSize(12).text(title).moveDown();
    pdf.fontSize(7).table({ data: rows.map((row) => row.map(plain)) });
    pdf.moveDown();
  }
  pdf.end();
  return buffer(pdf);
}

export async function writeFile(format: ExportFormat, tables: Table[]): Promise<StoredFile> {
  const bytes = await (format === 'csv' ? toCsv(tables) : toPdf(tables));
  const type = format === 'csv' ? 'text/csv; charset=utf-8' : 'application/pdf';
  return { type, bytes: new Uint8Array(bytes).buffer };
}
