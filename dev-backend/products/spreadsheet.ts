import { inflateRawSync } from 'node:zlib';

// Blank rows are kept, so that rows have the numbers that a spreadsheet shows.

/** Spreadsheets separate cells by semicolons in countries that write decimals with a comma. */
export const hasSemicolons = (text: string) => /^[^,\r\n]*;/.test(text);

/** A CSV text as rows of cells; a cell in quotes may hold separators, line breaks and doubled quotes. */
export function readCsv(text: string): string[][] {
  const rows: string[][] = [[]];
  const separator = hasSemicolons(text) ? ';' : ',';
  const cells = new RegExp(`("(?:[^"]|"")*"|[^${separator}\\r\\n]*)(${separator}|\\r?\\n|$)`, 'g');
  for (const [whole, cell = '', end] of text.replace(/^\uFEFF/, '').matchAll(cells)) {
    if (!whole) break;
    rows.at(-1)?.push(cell.startsWith('"') ? cell.slice(1, -1).replaceAll('""', '"') : cell);
    if (end !== separator) rows.push([]);
  }
  return rows.at(-1)?.length ? rows : rows.slice(0, -1);
}

/** The files in a zip archive, unpacked as texts when asked for. */
function openZip(bytes: Buffer): (name: string) => string {
  const files = new Map<string, string>();
  let at = bytes.readUInt32LE(bytes.lastIndexOf('PK\x05\x06', undefined, 'latin1') + 16);
  while (bytes.toString('latin1', at, at + 4) === 'PK\x01\x02') {
    const [nameLength, extra, comment] = [28, 30, 32].map((offset) => bytes.readUInt16LE(at + offset)) as number[];
    const name = bytes.toString('utf8', at + 46, at + 46 + (nameLength ?? 0));
    const start = bytes.readUInt32LE(at + 42);
    const content = start + 30 + bytes.readUInt16LE(start + 26) + bytes.readUInt16LE(start + 28);
    const packed = bytes.subarray(content, content + bytes.readUInt32LE(at + 20));
    if (name.endsWith('.xml')) {
      files.set(name, (bytes.readUInt16LE(at + 10) === 8 ? inflateRawSync(packed) : packed).toString('utf8'));
    }
    at += 46 + (nameLength ?? 0) + (extra ?? 0) + (comment ?? 0);
  }
  return (name) => files.get(name) ?? '';
}

const signs: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&apos;': "'", '&amp;': '&' };

const plain = (text: string) => text.replaceAll(/&(lt|gt|quot|apos|amp);/g, (sign) => signs[sign] ?? sign);

const textIn = (xml: string) => plain([...xml.matchAll(/<t[^>]*>([^<]*)<\/t>/g)].map(([, piece]) => piece).join(''));

function columnOf(reference: string): number {
  return [...reference.replace(/\d+$/, '')].reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1;
}

/** The first sheet of an XLSX workbook as rows of cells. */
export function readXlsx(bytes: Buffer): string[][] {
  const file = openZip(bytes);
  const shared = [...file('xl/sharedStrings.xml').matchAll(/<si>(.*?)<\/si>/gs)].map(([, xml = '']) => textIn(xml));
  const rows: string[][] = [];
  for (const [, marks = '', row = ''] of file('xl/worksheets/sheet1.xml').matchAll(/<row([^>]*)>(.*?)<\/row>/gs)) {
    const cells: string[] = [];
    for (const [, cell = '', xml = ''] of row.matchAll(/<c ([^>]*?)(?:\/>|>(.*?)<\/c>)/gs)) {
      const value = plain(/<v>([^<]*)<\/v>/.exec(xml)?.[1] ?? '');
      const text = cell.includes('t="s"')
        ? shared[Number(value)]
        : cell.includes('t="inlineStr"')
          ? textIn(xml)
          : value;
      // Skips cells that have only a colour.
      if (text) cells[columnOf(/r="([A-Z]+)\d+"/.exec(cell)?.[1] ?? 'A')] = text;
    }
    rows[Number(/\br="(\d+)"/.exec(marks)?.[1] ?? rows.length + 1) - 1] = Array.from(cells, (cell) => cell ?? '');
  }
  return Array.from(rows, (row) => row ?? []);
}
