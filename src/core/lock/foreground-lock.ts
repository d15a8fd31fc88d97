/**
 * Returns to the foreground that must not lock the app, because the app itself sent the user away: to the camera,
 * the photo library, a permission question. One count for the whole app, in memory only.
 */
let exemptions = 0;
let openPrompts = 0;
let answeredAt = Number.NEGATIVE_INFINITY;

const PER_CALL = 2;
/** The return may be reported after the prompt has answered. */
const SETTLE_MS = 1000;

export function suppressNextForegroundLock(): void {
  exemptions += PER_CALL;
}

export function shouldSuppressNextForegroundLock(): boolean {
  // By the clock: a timer would sleep with a phone that is put away.
  const sinceAnswer = Date.now() - answeredAt;
  if (openPrompts > 0 || (sinceAnswer >= 0 && sinceAnswer < SETTLE_MS)) return true;
  if (exemptions === 0) return false;
  exemptions -= 1;
  return true;
}

/** Runs a function that opens a system screen. Coming back from there does not lock the app. */
export async function withSystemPrompt<T>(prompt: () => Promise<T>): Promise<T> {
  openPrompts += 1;
  try {
    return await prompt();
  } finally {
    openPrompts -= 1;
    answeredAt = Date.now();
  }
}
