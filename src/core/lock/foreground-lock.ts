/**
 * Returns to the foreground that must not lock the app, because the app itself sent the user away: to the camera,
 * the photo library, a permission question. One count for the whole app, in memory only.
 */
let exemptions = 0;
let used = 0;

const PER_PROMPT = 2;
const SETTLE_MS = 1000;

export function suppressNextForegroundLock(): void {
  exemptions += PER_PROMPT;
}

export function shouldSuppressNextForegroundLock(): boolean {
  if (exemptions === 0) return false;
  exemptions -= 1;
  used += 1;
  return true;
}

/** Runs whatever opens a system screen; coming back from it does not lock, and unused exemptions are given back. */
export async function withSystemPrompt<T>(prompt: () => Promise<T>): Promise<T> {
  const usedBefore = used;
  suppressNextForegroundLock();
  try {
    return await prompt();
  } finally {
    // The return to the foreground may be reported shortly after the prompt has answered.
    setTimeout(() => {
      const unused = Math.max(0, PER_PROMPT - (used - usedBefore));
      exemptions = Math.max(0, exemptions - unused);
    }, SETTLE_MS);
  }
}
