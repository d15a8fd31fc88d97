import { create } from 'qrcode';

const QUIET_ZONE = 4;

/** The QR code of a text: its width in modules, and an SVG path of the dark ones. */
export function drawQrCode(value: string): { units: number; path: string } {
  const { modules } = create(value, { errorCorrectionLevel: 'M' });
  const squares = Array.from(modules.data, (isDark, index) => {
    const x = (index % modules.size) + QUIET_ZONE;
    const y = Math.floor(index / modules.size) + QUIET_ZONE;
    return isDark ? `M${x} ${y}h1v1h-1z` : '';
  });
  return { units: modules.size + 2 * QUIET_ZONE, path: squares.join('') };
}
