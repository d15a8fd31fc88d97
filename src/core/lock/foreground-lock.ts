import { currentActivity } from '@/device/app-activity';

/**
 * Returns to the foreground that must not lock the app, because the app itself sent the user away: to the camera,
 * the photo library, a permission question. One count for the whole app, in memory only.
 */
let exemptions = 0;
let openPrompts = 0;

const PER_CALL = 2;
const SETTLE_MS = 1000;

export function suppressNextForegroundLock(): void {
  exemptions += PER_CALL;
}

export function shouldSuppressNextForegroundLock(): boolean {
  if (openPrompts > 0) return true;
  if (exemptions === 0) return false;
  exemptions -= 1;
  return true;
}

/** Runs whatever opens a system screen. Coming back does not lock, however often the way leads out of the app. */
export async function withSystemPrompt<T>(prompt: () => Promise<T>): Promise<T> {
  openPrompts += 1;
  try {
    return await prompt();
  } finally {
    // The return may be reported after the prompt has answered, and the print dialog answers before it opens.
    setTimeout(endPrompt, SETTLE_MS);
  }
}

function endPrompt(): void {
  if (currentActivity() === 'active') openPrompts -= 1;
  else setTimeout(endPrompt, SETTLE_MS);
}
