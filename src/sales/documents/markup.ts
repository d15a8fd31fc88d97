import { escapeHtml } from '@/core/formats/html';

/** Safe HTML. Only `html` creates it. */
export class Markup {
  constructor(readonly text: string) {}
}

/** Escapes a value for HTML. */
const esc = (value: unknown): string => escapeHtml(String(value ?? ''));

function place(value: unknown): string {
  if (value instanceof Markup) return value.text;
  return Array.isArray(value) ? value.map(place).join('') : esc(value);
}

/** A template for HTML that escapes all values in it, except safe HTML. */
export const html = (markup: TemplateStringsArray, ...values: unknown[]) =>
  new Markup(String.raw({ raw: markup }, ...values.map(place)));
