import { escapeHtml } from '@/core/formats/html';

/** HTML as this program wrote it. Only `html` makes it. */
export class Markup {
  constructor(readonly text: string) {}
}

/** Any value as text that changes nothing about the page around it. */
export const esc = (value: unknown): string => escapeHtml(String(value ?? ''));

function place(value: unknown): string {
  if (value instanceof Markup) return value.text;
  return Array.isArray(value) ? value.map(place).join('') : esc(value);
}

/** Markup around values, which stand in it as they were typed: whatever is not markup itself is escaped. */
export const html = (markup: TemplateStringsArray, ...values: unknown[]) =>
  new Markup(String.raw({ raw: markup }, ...values.map(place)));
