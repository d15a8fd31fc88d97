export const plainText = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

export function wordsOf(value: unknown): string[] {
  const text = plainText(value);
  return text ? [text, ...(text.match(/[^\s,]{3,}/g) ?? [])] : [];
}
