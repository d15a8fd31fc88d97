/**
 * Counts system screens that the app itself has opened: the camera, the photo library, a permission question. Coming
 * back from one must not lock the app.
 */
let exemptions = 0;
let openPrompts = 0;
let openedAt = Number.NEGATIVE_INFINITY;
let answeredAt = Number.NEGATIVE_INFINITY;

const PER_CALL = 2;
/** The system may report the return only after the screen has given its result. */
const SETTLE_MS = 1000;
/** A phone that lies on the counter with an open share sheet locks all the same. */
const LONGEST_MS = 120_000;

export function suppressNextForegroundLock(): void {
  exemptions += PER_CALL;
  openedAt = Date.now();
}

export function shouldSuppressNextForegroundLock(): boolean {
  // Compares times, because a timer stops while the phone sleeps.
  if (Math.abs(Date.now() - openedAt) > LONGEST_MS) {
    exemptions = 0;
    return false;
  }
  const sinceAnswer = Date.now() - answeredAt;
  if (openPrompts > 0 || (sinceAnswer >= 0 && sinceAnswer < SETTLE_MS)) return true;
  if (exemptions === 0) return false;
  exemptions -= 1;
  return true;
}

/** Runs a function that opens a system screen. Coming back from there does not lock the app. */
export async function withSystemPrompt<T>(prompt: () => Promise<T>): Promise<T> {
  openPrompts += 1;
  openedAt = Date.now();
  try {
    return await prompt();
  } finally {
    openPrompts -= 1;
    answeredAt = Date.now();
  }
}
