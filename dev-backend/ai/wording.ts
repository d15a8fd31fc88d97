import { formatPrice } from '@/core/formats/money';
import type { AIEvidenceItem, AIMessage } from '@/records/assistant';

export type Answer = Pick<AIMessage, 'content' | 'metadata'>;

/** A name that somebody typed, of which nothing becomes a heading or a link. */
export const plain = (name: string): string => name.replace(/[\\`*_[\]<>#|~]/g, '\\$&');

export const bold = (text: string | number): string => `**${text}**`;

export const moneyIn =
  (currency: string) =>
  (amount: number | string | null | undefined): string =>
    formatPrice(amount ?? 0, currency);

type Line = string | false | undefined;

interface Parts {
  list?: Line[];
  /** What to do next, or what else there is to say. */
  next?: Line;
  evidence?: AIEvidenceItem[];
}

/** A sentence that says it all, what it is made up of, and a way on. */
export function tell(sentence: string, { list = [], next, evidence }: Parts = {}): Answer {
  const lines = list.filter(Boolean).map((line) => `- ${line}`);
  const content = [sentence, lines.join('\n'), next].filter(Boolean).join('\n\n');
  return evidence?.length ? { content, metadata: { evidence } } : { content };
}

/** Says what can be asked. */
export const offer = (sentence: string, examples: string[]): Answer =>
  tell(`${sentence} You can ask me, for example:`, { list: examples });

/** For what is no question, or none that the assistant can answer, with the words that it doesn't understand. */
export function declined(unclear: readonly string[], leans: boolean): string {
  const words = unclear.map((word) => `“${plain(word)}”`).join(' and ');
  if (words) return `I can’t answer that: I don’t understand ${words} here.`;
  return leans
    ? 'I can’t answer that: I’m not sure what it goes on with. Please ask it in full.'
    : 'I can’t answer that the way it is asked.';
}

export const isThanks = (text: string) => /^\W*(thanks|thank you|thx)\b/i.test(text);
