import type { Name } from './names';
import { calendarWords } from './period';
import { isSame, phraseAt, phraseWords, singular } from './words';

/** Without vowels and double letters. */
const soundOf = (word: string) =>
  word
    .replace(/c(?=[eik])/g, (_, at) => (word[at + 1] === 'k' ? '' : 's'))
    .replace(/(?!^)[aeiouyh]/g, '')
    .replace(/(.)\1+/g, '$1');
const sorted = (word: string) => [...word].sort().join();
const lacksOne = (word: string, right: string) =>
  [...right].some((_, at) => word === right.slice(0, at) + right.slice(at + 1));

/**
 * Whether two letters were swapped, one was left out or one added, or the word sounds like the right one. A short one
 * has to do both: "socks" are no "stocks".
 */
function isSlip(word: string, right: string): boolean {
  const isNear = sorted(word) === sorted(right) || lacksOne(word, right) || lacksOne(right, word);
  const isAlike = soundOf(word) === soundOf(right);
  return word[0] === right[0] && (word.length > 6 ? isNear || isAlike : isNear && isAlike);
}

/** The words as they are meant. One that is known stays, and so does one that may stand for several others. */
export function spelled(words: readonly string[], names: readonly Name[]): string[] {
  const known = new Set([...calendarWords, ...phraseWords, ...names.flatMap((name) => name.words)].map(singular));
  return words.flatMap((word) => {
    if (word.length < 3 || /\d/.test(word) || known.has(singular(word))) return word;
    // "Bedsheet" is written in two words there.
    const pairs = names.flatMap((name) => name.words.map((one, at) => [one, name.words[at + 1] ?? '']));
    // The weather is no "whether": what would be passed over is no word that was meant.
    const isMeant = (one: string) => one.length > 3 && phraseAt([one])?.senses[0] !== 'filler';
    const close = [...known].filter((one) => isSlip(singular(word), one) && isMeant(one));
    return pairs.find((two) => isSame(word, two.join(''))) ?? (close.length === 1 ? close : word);
  });
}
