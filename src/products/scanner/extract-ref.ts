/** What a scanned text is about: of a link its last step, else the text itself. */
export function extractRef(scanned: string): string {
  const text = scanned.trim();
  // "SKU:0042" would pass for a link too.
  if (!text.includes('://')) return text;
  try {
    const steps = new URL(text).pathname.split('/').filter(Boolean);
    return decodeURIComponent(steps.at(-1) ?? text);
  } catch {
    return text;
  }
}
