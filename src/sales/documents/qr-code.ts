import { drawQrCode } from '@/design/draw-qr-code';
import { html, Markup } from './markup';

/** A six-digit hex colour, else the fallback. */
export function normalizeHex(color: string | null | undefined, fallback: string): string {
  const digits = /^#?([\da-f]{6})$/i.exec((color || fallback).trim())?.[1];
  return digits ? `#${digits}` : fallback;
}

/**
 * A QR code in an organization's colour. It is always dark on light, since many scanners read no other, and they see green
 * brighter than people do.
 */
export function codeColors(brand: string | undefined): { background: string; color: string } {
  const hex = normalizeHex(brand, '#ffffff');
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  const isLight = 0.2126 * red + 0.7152 * green + 0.0722 * blue > 127;
  return isLight ? { background: hex, color: '#000000' } : { background: '#ffffff', color: hex };
}

/** The code as a data URI. */
export function generateQrDataUri(value: string, background?: string, color?: string): string {
  const { units, path } = drawQrCode(value);
  const svg = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${units} ${units}" shape-rendering="crispEdges"><rect width="100%" height="100%" fill="${normalizeHex(background, '#ffffff')}"/><path d="${new Markup(path)}" fill="${normalizeHex(color, '#000000')}"/></svg>`;
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.text)}`;
}
