const UUID = /^[\da-f]{8}-[\da-f]{4}-[1-5][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i;

/** The last segment of a link, else the text itself. "ref:S-12" counts as a link. */
function lastStep(text: string): string {
  try {
    return decodeURIComponent(new URL(text).pathname.split('/').filter(Boolean).at(-1) ?? text);
  } catch {
    return text;
  }
}

/** The query for a scanned or typed receipt: by the token of a link, or by the reference of a sale. */
export function normalizeReceiptLookupValue(scanned: unknown): { key: 'token' | 'ref'; value: string } {
  const value = lastStep(String(scanned ?? '').trim());
  return { key: !value || UUID.test(value) ? 'token' : 'ref', value };
}
