type Frames = { viewBottom: number; keyboardTop: number; keyboardHeight: number; offset?: number };

/** How much of a view the keyboard covers, less the `offset` that lies beneath the view anyway. */
export function calculateKeyboardOverlap({ viewBottom, keyboardTop, keyboardHeight, offset = 0 }: Frames): number {
  if (![viewBottom, keyboardTop, keyboardHeight].every(Number.isFinite)) return 0;
  const covered = Math.min(Math.max(0, viewBottom - keyboardTop), Math.max(0, keyboardHeight));
  return Math.max(0, covered - Math.max(0, offset));
}
