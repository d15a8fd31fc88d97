export interface AnchorFrame {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface PlacementOptions {
  anchor: AnchorFrame;
  window: { width: number; height: number };
  minWidth: number;
  maxWidth: number;
  align?: 'left' | 'right';
}

const MARGIN = 12;
const GAP = 8;
const MAX_HEIGHT = 320;

/** The space for a popup: below its anchor, or above it if the popup doesn't fit below. */
export function placePopup({ anchor, window, minWidth, maxWidth, align }: PlacementOptions) {
  const height = Math.min(MAX_HEIGHT, window.height - 2 * MARGIN);
  const room = Math.max(0, window.width - 2 * MARGIN);
  const width = Math.min(Math.max(anchor.width, minWidth), maxWidth, room);
  const alignedLeft = align === 'right' ? anchor.left + anchor.width - width : anchor.left;
  const left = Math.min(Math.max(alignedLeft, MARGIN), Math.max(MARGIN, window.width - MARGIN - width));
  const below = anchor.top + anchor.height + GAP;
  const fitsBelow = below + height <= window.height - MARGIN;
  const top = fitsBelow ? below : Math.max(MARGIN, anchor.top - height - GAP);
  return { top, left, width, height, justifyContent: fitsBelow ? 'flex-start' : 'flex-end' } as const;
}
