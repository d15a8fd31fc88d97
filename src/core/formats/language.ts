let language = 'en';
let readAt = Number.NEGATIVE_INFINITY;

/** The device's language, kept for a few seconds: asking for it is slow, and a list needs it for each amount. */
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
