import { isPerson, type Name } from './names';
import { calendarWords } from './period';
import { isSame, phraseWords, singular } from './words';

const undoubled = (word: string) => word.replace(/(.)\1/g, '$1');
const isVowel = (letter = '') => /[aeiouy]/.test(letter);

/**
 * Whether a word may be another one misspelt: with two letters swapped, or with one that was doubled, left out or added.
 * Another consonant makes another word ("speakers" are no "sneakers"), and so does a slip in a short one ("socks" are no
 * "stocks"), unless the words beside it tell what is meant.
 */
function isSlip(word: string, right: string, isSure: boolean): boolean {
  if (word[0] !== right[0] || word.length < (isSure ? 4 : 5)) return false;
  if (undoubled(word) === undoubled(right)) return true;
  const at = [...`${word} `].findIndex((letter, index) => letter !== right[index]);
  const [a, b] = [word.slice(at), right.slice(at)];
  if (a[0] === b[1] && a[1] === b[0] && a.slice(2) === b.slice(2)) return true;
  const isLong = isSure || word.length > 6;
  if (a.slice(1) === b || a === b.slice(1)) return isLong || isVowel(a.length > b.length ? a[0] : b[0]);
  return isLong && isVowel(a[0]) && isVowel(b[0]) && a.slice(1) === b.slice(1);
}

/** "Mnth" is written without vowels. */
const isShort = (word: string, right: string) =>
  !/[aeiou]/.test(word) && word[0] === right[0] && word === right.replace(/[aeiou]/g, '');

/** The assistant's own words. */
const own = [...calendarWords, ...phraseWords].flatMap((word) => [word, singular(word)]);
const ownWords = new Set(own.map(singular));

/** The words as they are meant. One that is known stays, and so does one that may stand for several others. */
export function spelled(words: readonly string[], names: readonly Name[]): string[] {
  const known = new Set(names.flatMap((name) => name.words.map(singular)));
  return words.flatMap((word, at) => {
    if (word.length < 2 || /\d/.test(word) || ownWords.has(singular(word)) || known.has(singular(word))) return word;
    // "Bedsheet" is written in two words there.
    const pairs = names.flatMap(({ words: parts }) => parts.map((one, index) => [one, parts[index + 1] ?? '']));
    const pair = pairs.find((two) => isSame(word, two.join('')));
    const close = names.flatMap(({ facet, words: parts }) => {
      const isSure = parts.some((one) => one === words[at - 1] || one === words[at + 1]);
      const isOne = (right: string) => isSlip(word, right, isSure) || isSlip(word, `${right}s`, isSure);
      return isSure || !isPerson(facet) ? parts.filter(isOne) : [];
    });
    const [only = word, ...others] = [...own.filter((one) => isShort(word, one) || isSlip(word, one, false)), ...close];
    return pair ?? (others.every((other) => isSame(only, other)) ? only : word);
  });
}
