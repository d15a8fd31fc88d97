/** The last step of a scanned link, else the scanned text. */
export function extractRef(scanned: string): string {
  const text = scanned.trim();
  // "SKU:0042" would parse as a URL, too.
  if (!text.includes('://')) return text;
  try {
    const steps = new URL(text).pathname.split('/').filter(Boolean);
    return decodeURIComponent(steps.at(-1) ?? text);
  } catch {
    return text;
  }
}
