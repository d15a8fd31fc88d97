// The app locks when the user comes back to it, but not from a system screen that the app itself has opened: the
// camera, the photo library, a permission question.

/** How many of the next returns don't lock the app. */
let freeReturns = 0;
let openPrompts = 0;
let openedAt = Number.NEGATIVE_INFINITY;
let answeredAt = Number.NEGATIVE_INFINITY;

/** The user returns twice: from the permission question, and from the screen itself. */
const RETURNS_PER_SCREEN = 2;
/** The system may report the return only after the screen has given its result. */
const SETTLE_MS = 1000;
/** A phone that lies on the counter with an open share sheet locks all the same. */
const LONGEST_MS = 120_000;

/** For a system screen whose end the app doesn't learn. Otherwise use `withSystemPrompt`. */
export function suppressNextForegroundLock(): void {
  freeReturns += RETURNS_PER_SCREEN;
  openedAt = Date.now();
}

/** Whether this return to the app must not lock it. Called once for each return. */
export function shouldSuppressNextForegroundLock(): boolean {
  // Compares times, because a timer stops while the phone sleeps.
  if (Math.abs(Date.now() - openedAt) > LONGEST_MS) {
    freeReturns = 0;
    return false;
  }
  const sinceAnswer = Date.now() - answeredAt;
  if (openPrompts > 0 || (sinceAnswer >= 0 && sinceAnswer < SETTLE_MS)) return true;
  if (freeReturns === 0) return false;
  freeReturns -= 1;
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
