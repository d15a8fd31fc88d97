const UUID = /^[\da-f]{8}-[\da-f]{4}-[1-5][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i;

/** The last step of a link, as which "ref:S-12" counts too; else the text itself. */
function lastStep(text: string): string {
  try {
    return decodeURIComponent(new URL(text).pathname.split('/').filter(Boolean).at(-1) ?? text);
  } catch {
    return text;
  }
}

/** What the backend is asked for a receipt that was scanned or typed: its own token, or the reference of its sale. */
export function normalizeReceiptLookupValue(scanned: unknown): { key: 'token' | 'ref'; value: string } {
  const value = lastStep(String(scanned ?? '').trim());
  return { key: !value || UUID.test(value) ? 'token' : 'ref', value };
}
