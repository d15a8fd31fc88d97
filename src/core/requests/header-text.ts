let takesBytesOnly: boolean | undefined;

/** A browser refuses header text beyond Latin-1, where a phone sends it as UTF-8. */
function platformTakesBytesOnly() {
  try {
    new Headers({ probe: '\u0100' });
    return false;
  } catch {
    return true;
  }
}

/** Text for a header, so that the same UTF-8 bytes go out on every platform. */
export function toHeaderText(text: string): string {
  if (/^[\x20-\x7e]*$/.test(text)) return text;
  takesBytesOnly ??= platformTakesBytesOnly();
  if (!takesBytesOnly) return text;
  return encodeURIComponent(text).replace(/%([0-9A-F]{2})/g, (_, hex: string) =>
    String.fromCharCode(Number.parseInt(hex, 16)),
  );
}
