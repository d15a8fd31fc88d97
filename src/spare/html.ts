import { escapeHtml } from '@/core/formats/html';

const LINK = /(?:https?|ftp):\/\/[^\s<>"']+/g;
const LINKED = /((?:https?|ftp):\/\/[^\s<>"']+|[\w.+-]+@[\w-]+(?:\.[\w-]+)+|\+?\d[\d -]{7,}\d)/;

export const extractLinks = (text: string): string[] => text.match(LINK) ?? [];

/** Removes tags from a text. The result is not safe for a page: use `escapeHtml` for that. */
export const sanitizeInput = (text: string) => text.replace(/<[^>]*>/g, '');

function linkTo(target: string): string {
  const text = escapeHtml(target);
  if (target.includes('://')) return `<a href="${text}">${text}</a>`;
  return target.includes('@')
    ? `<a href="mailto:${text}">${text}</a>`
    : `<a href="tel:${text.replace(/[ -]/g, '')}">${text}</a>`;
}

/** Turns web addresses, e-mail addresses and phone numbers into links. */
export const convertStringToHTML = (text: string) =>
  text
    .split(LINKED)
    .map((piece, index) => (index % 2 ? linkTo(piece) : escapeHtml(piece)))
    .join('');

function moveMentionToStart(html: string): string {
  const mention = /@[^:@<]+:/.exec(html)?.[0];
  return mention ? `<small><b>${mention}</b></small> ${html.replace(mention, '').trim()}` : html;
}

/** Moves a mention ("@Ada:") to the start and makes it bold. */
export const formatNameMention = (text: string) => moveMentionToStart(escapeHtml(text));

export const convertToString = (text: string) => moveMentionToStart(escapeHtml(text).replace(/\r?\n/g, '<br />'));
