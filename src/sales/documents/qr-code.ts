import { drawQrCode } from '@/design/pictures/draw-qr-code';
import { html, Markup } from './markup';

/** A six-digit hex colour, else white. */
const normalizeHex = (color: string) => /^#[\da-f]{6}$/i.exec(color)?.[0] ?? '#ffffff';

/**
 * The colours of a QR code in an organization's colour. The code is always dark on light, since many scanners read no other,
 * and they see green brighter than people do.
 */
function codeColors(brand: string): { background: string; color: string } {
  const hex = normalizeHex(brand);
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  const isLight = 0.2126 * red + 0.7152 * green + 0.0722 * blue > 127;
  return isLight ? { background: hex, color: '#000000' } : { background: '#ffffff', color: hex };
}

/** The QR code of a text as a picture for a printed page. */
export function generateQrDataUri(value: string, brand: string): string {
  const { units, path } = drawQrCode(value);
  const { background, color } = codeColors(brand);
  const svg = html`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${units} ${units}" shape-rendering="crispEdges"><rect width="100%" height="100%" fill="${background}"/><path d="${new Markup(path)}" fill="${color}"/></svg>`;
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg.text)}`;
}
