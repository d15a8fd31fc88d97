import type { SentFile } from '../core/body';
import type { Data } from '../core/data';

export interface StoredFile {
  type: string;
  bytes: ArrayBuffer;
}

/** Keeps an uploaded file and returns the media name that records carry. */
export async function saveFile(data: Data, folder: string, file: SentFile): Promise<string> {
  const name = `${folder}/${data.files.size + 1}-${file.name.replaceAll(/[^\w.-]+/g, '-')}`;
  data.files.set(name, { type: file.type || 'application/octet-stream', bytes: await file.arrayBuffer() });
  return name;
}

const palettes = [
  ['#f4d6c6', '#b4532a'],
  ['#d5e6dc', '#2f6f4f'],
  ['#dcdff3', '#4b4ba8'],
  ['#f6e3b8', '#a8721c'],
  ['#ead6e6', '#8a3d78'],
  ['#d3e7ee', '#26708a'],
];
const shapes = [
  '<circle cx="5" cy="5" r="3"/>',
  '<path d="M5 1.4 8.6 5 5 8.6 1.4 5z"/>',
  '<path d="M1.5 7a3.5 3.5 0 0 1 7 0z"/>',
];

/** A two-coloured SVG picture, always the same for a name. */
function draw(name: string): string {
  const seed = [...name].reduce((value, letter) => (value * 31 + (letter.codePointAt(0) ?? 0)) % 1_000_003, 7);
  const [light, dark] = palettes[seed % palettes.length] ?? [];
  const shape = shapes[Math.floor(seed / 7) % shapes.length];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 10 10"><rect width="10" height="10" fill="${light}"/><g fill="${dark}">${shape}</g></svg>`;
}

/** The uploaded file of a media name, without the size that it may name ("_small"), else a drawn picture. */
export function readFile(data: Data, name: string): StoredFile {
  const original = name.replace(/_[a-z]+(\.\w+)$/, '$1');
  const file = data.files.get(name) ?? data.files.get(original);
  return file ?? { type: 'image/svg+xml', bytes: new TextEncoder().encode(draw(original)).buffer };
}
