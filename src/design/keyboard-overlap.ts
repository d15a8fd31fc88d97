type Frames = { viewBottom: number; keyboardTop: number; keyboardHeight: number; offset?: number };

/** The height that the keyboard covers of a view. `offset` is the height of what lies below the view. */
export function calculateKeyboardOverlap({ viewBottom, keyboardTop, keyboardHeight, offset = 0 }: Frames): number {
  if (![viewBottom, keyboardTop, keyboardHeight].every(Number.isFinite)) return 0;
  const covered = Math.min(Math.max(0, viewBottom - keyboardTop), Math.max(0, keyboardHeight));
  return Math.max(0, covered - Math.max(0, offset));
}
