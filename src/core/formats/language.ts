let language = 'en';
let readAt = Number.NEGATIVE_INFINITY;

/**
 * The device's language. Asking for it takes longer than writing an amount, and lists write many, so an answer
 * serves for a few seconds.
 */
export function deviceLanguage(): string {
  const now = Date.now();
  if (Math.abs(now - readAt) < 5000) return language;
  readAt = now;
  try {
    language = Intl.NumberFormat().resolvedOptions().locale || 'en';
  } catch {
    language = 'en';
  }
  return language;
}
