import { create } from 'qrcode';
import { html, Markup } from './markup';

const QUIET_ZONE = 4;

/** The code of a text: how many units its picture is wide, and a path around its dark modules. */
export function drawQrCode(value: string): { units: number; path: string } {
  const { modules } = create(value, { errorCorrectionLevel: 'M' });
  const squares = Array.from(modules.data, (isDark, index) => {
    const x = (index % modules.size) + QUIET_ZONE;
    const y = Math.floor(index / modules.size) + QUIET_ZONE;
    return isDark ? `M${x} ${y}h1v1h-1z` : '';
  });
  return { units: modules.size + 2 * QUIET_ZONE, path: squares.join('') };
}

/** A colour as "#" and six digits, else the fallback. */
export function normalizeHex(color: string | null | undefined, fallback: string): string {
  const digits = /^#?([\da-f]{6})$/i.exec((color || fallback).trim())?.[1];
  return digits ? `#${digits}` : fallback;
}

/** Black on a light colour, white on a dark one, as a scanner sees them: to it, green is brighter than to the eye. */
export function moduleColor(background: string): '#000000' | '#ffffff' {
  const [red = 0, green = 0, blue = 0] = (background.match(/[\da-f]{2}/gi) ?? []).map((digits) =>
    Number.parseInt(digits, 16),
  );
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue > 127 ? '#000000' : '#ffffff';
}

/** The code as a picture that a page can hold without loading anything. */
export function generateQrDataUri(value: string, background?: string, color?: string): string {
  const { units, path } = drawQrCode(value);
  const svg = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${units} ${units}" shape-rendering="crispEdges"><rect width="100%" height="100%" fill="${normalizeHex(background, '#ffffff')}"/><path d="${new Markup(path)}" fill="${normalizeHex(color, '#000000')}"/></svg>`;
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.text)}`;
}
