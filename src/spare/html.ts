import { escapeHtml } from '@/core/formats/html';

const LINK = /(?:https?|ftp):\/\/[^\s<>"']+/g;
const LINKED = /((?:https?|ftp):\/\/[^\s<>"']+|[\w.+-]+@[\w-]+(?:\.[\w-]+)+|\+?\d[\d -]{7,}\d)/;

export const extractLinks = (text: string): string[] => text.match(LINK) ?? [];

/** Takes tags out of a text. It does not make the text safe for a page: that is for `escapeHtml`. */
export const sanitizeInput = (text: string) => text.replace(/<[^>]*>/g, '');

function linkTo(target: string): string {
  const text = escapeHtml(target);
  if (target.includes('://')) return `<a href="${text}">${text}</a>`;
  return target.includes('@')
    ? `<a href="mailto:${text}">${text}</a>`
    : `<a href="tel:${text.replace(/[ -]/g, '')}">${text}</a>`;
}

/** The text with its addresses and phone numbers as links. */
export const convertStringToHTML = (text: string) =>
  text
    .split(LINKED)
    .map((piece, index) => (index % 2 ? linkTo(piece) : escapeHtml(piece)))
    .join('');

function raiseMention(html: string): string {
  const mention = /@[^:@<]+:/.exec(html)?.[0];
  return mention ? `<small><b>${mention}</b></small> ${html.replace(mention, '').trim()}` : html;
}

/** Puts the person that a text speaks to ("@Ada:") before the rest. */
export const formatNameMention = (text: string) => raiseMention(escapeHtml(text));

export const convertToString = (text: string) => raiseMention(escapeHtml(text).replace(/\r?\n/g, '<br />'));
