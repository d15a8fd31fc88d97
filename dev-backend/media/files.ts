import { deflateSync } from 'node:zlib';
import type { SentFile } from '../core/body';
import type { Data } from '../core/data';

export interface StoredFile {
  type: string;
  bytes: ArrayBuffer;
}

/** Keeps an uploaded file and gives the media name that records carry. */
export async function saveFile(data: Data, folder: string, file: SentFile): Promise<string> {
  const name = `${folder}/${data.files.size + 1}-${file.name.replaceAll(/[^\w.-]+/g, '-')}`;
  data.files.set(name, { type: file.type || 'application/octet-stream', bytes: await file.arrayBuffer() });
  return name;
}

const sizes: Record<string, number> = { thumbnail: 96, small: 240 };

function chunk(type: string, content: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), content]);
  const framed = Buffer.alloc(body.length + 8);
  framed.writeUInt32BE(content.length, 0);
  body.copy(framed, 4);
  framed.writeUInt32BE(checksum(body), body.length + 4);
  return framed;
}

function checksum(bytes: Buffer): number {
  let rest = 0xffffffff;
  for (const byte of bytes) {
    rest ^= byte;
    for (let bit = 0; bit < 8; bit += 1) rest = rest & 1 ? (rest >>> 1) ^ 0xedb88320 : rest >>> 1;
  }
  return (rest ^ 0xffffffff) >>> 0;
}

const palettes = [
  ['#f4d6c6', '#b4532a'],
  ['#d5e6dc', '#2f6f4f'],
  ['#dcdff3', '#4b4ba8'],
  ['#f6e3b8', '#a8721c'],
  ['#ead6e6', '#8a3d78'],
  ['#d3e7ee', '#26708a'],
];

function colour(code: string): number[] {
  return [1, 3, 5].map((at) => Number.parseInt(code.slice(at, at + 2), 16));
}

/** A calm two-coloured picture that is always the same for a name. */
function draw(name: string, size: number): Buffer {
  const seed = [...name].reduce((value, letter) => (value * 31 + (letter.codePointAt(0) ?? 0)) % 1_000_003, 7);
  const [light, dark] = (palettes[seed % palettes.length] ?? []).map(colour) as [number[], number[]];
  const shape = Math.floor(seed / 7) % 3;
  const inside = (x: number, y: number) => {
    if (shape === 0) return (x - 0.5) ** 2 + (y - 0.5) ** 2 < 0.09;
    if (shape === 1) return Math.abs(x - 0.5) + Math.abs(y - 0.5) < 0.36;
    return (x - 0.5) ** 2 + (y - 0.72) ** 2 < 0.12 && y < 0.72;
  };
  const pixels = Buffer.alloc(size * (size * 3 + 1));
  for (let row = 0; row < size; row += 1) {
    for (let column = 0; column < size; column += 1) {
      const tone = inside(column / size, row / size) ? dark : light;
      const fade = 1 - (row / size) * 0.12;
      for (let part = 0; part < 3; part += 1) {
        pixels[row * (size * 3 + 1) + 1 + column * 3 + part] = Math.round((tone[part] ?? 0) * fade);
      }
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(size, 0);
  header.writeUInt32BE(size, 4);
  header.set([8, 2, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(pixels)),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** The uploaded file of a media name, else a drawn picture; a size in the name ("_small") picks the rendition. */
export function readFile(data: Data, name: string): StoredFile {
  const exact = data.files.get(name);
  if (exact) return exact;
  const [, base, size, ending] = /^(.*)_([a-z]+)(\.\w+)$/.exec(name) ?? [];
  const original = base ? data.files.get(`${base}${ending}`) : undefined;
  if (original) return original;
  const picture = draw(base ? `${base}${ending}` : name, sizes[size ?? ''] ?? 480);
  return { type: 'image/png', bytes: new Uint8Array(picture).buffer };
}
