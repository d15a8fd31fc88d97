import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import { type Facet, type Found, isOfGoods, isPerson, nameAt, namesIn } from './names';
import { before, type Period, periodAt } from './period';
import { spelled } from './spelling';
import { isComparison, phraseAt, wordsOf } from './words';

/** Some words that mean one thing. */
export interface Part {
  text: string;
  /** The word before. */
  link: string;
  senses: readonly string[];
  found?: Found;
  period?: Period;
}

export const isNamed = ({ found }: Part, isMeant: (facet: string) => boolean) => Object.keys(found ?? {}).some(isMeant);

const isGiving = ({ found, senses }: Part) => found?.store || /^(get|collect|order)$/.test(senses[0] ?? '');

/** Reads words one after the other, the longest name, phrase or span of days first. What is none of them has no sense. */
export function partsOf(data: Data, scope: ReportScope, question: string, earlier: readonly Period[]): Part[] {
  const names = namesIn(data, scope);
  const today = dayIn(scope.organization.timezone, scope.now);
  // "20-25 Nov", "the first of May"
  const plain = question.replace(/(?<=[\d\s])[-–] ?(?=\d)/g, ' to ').replace(/\bfirst of\b/gi, '1st of');
  const words = spelled(wordsOf(plain), names);
  const isCompared = isComparison(words);
  const parts: Part[] = [];

  function daysAt(rest: readonly string[]) {
    const text = rest.join(' ');
    const base = parts.findLast(({ period }) => period)?.period ?? earlier.at(-1);
    const back = /^(?:the )?(?:(day|week|month|year) )?before(?: that)?$/.exec(text);
    const days = back && base && { period: before(base, today, back[1]), length: back[0].length };
    const found = days ?? periodAt(text, today, isCompared);
    return found && { period: found.period, length: text.slice(0, found.length).split(' ').length, senses: [] };
  }

  for (let at = 0; at < words.length; ) {
    const rest = words.slice(at, at + 8);
    const [phrase, name] = [phraseAt(rest), nameAt(names, rest)];
    const meanings = [daysAt(rest), phrase, name && { ...name, senses: [] }].flatMap((one) => one ?? []);
    const { length, ...meant } = meanings.sort((a, b) => b.length - a.length)[0] ?? { length: 1, senses: [] };
    const before = parts.at(-1);
    const isThan =
      before?.senses.includes('compare') && /(than|vs|versus|against|with|to|pass|beat)$/.test(before.text);
    const part: Part = {
      ...meant,
      text: rest.slice(0, length).join(' '),
      link: isThan ? 'than' : (words[at - 1] ?? ''),
    };
    at += length;
    // "From Monday" may be Monday alone, and "by Monday" isn't.
    const isDay = part.period && part.period.first === part.period.last && !/^(to|yester)day/.test(part.text);
    if (part.link === 'by' || (part.link === 'from' && isDay)) part.period = undefined;
    // What people buy with shoes isn't the shoes.
    if (part.link === 'with' && isNamed(part, isOfGoods)) part.found = undefined;
    // "My main costs" are not those of a store called Main.
    const next = phraseAt(words.slice(at, at + 8))?.senses[0] ?? '';
    const isAdjective = /^(my|our|the)$/.test(part.link) && /^(spend|goods|customer|supplier|issue)$/.test(next);
    // Neither is it known what went from one store to another.
    const isOrdered = parts.some(({ senses }) => /^(order|missing|coming)$/.test(senses[0] ?? ''));
    const isMoved = (part.link === 'to' && !isOrdered) || (part.link === 'from' && parts.some(isGiving));
    if (part.found?.store && (isAdjective || isMoved)) part.found = undefined;
    // Two people in a row are somebody whom nobody knows.
    const last = parts.at(-1);
    const isStranger = last && isNamed(last, isPerson) && isNamed(part, isPerson);
    if (isStranger) parts[parts.length - 1] = { text: `${last.text} ${part.text}`, link: last.link, senses: [] };
    else parts.push(part);
  }

  // "Size 42" says no more than "42".
  const isRepeated = (sense: string, at: number) =>
    /^(size|colour|category)$/.test(sense) &&
    [parts[at - 1], parts[at + 1]].some((part) => part?.found?.[sense.replace('category', 'product') as Facet]);
  return parts.filter(({ senses: [sense = ''] }, at) => sense !== 'filler' && !isRepeated(sense, at));
}

/** Who does what: somebody of the staff, or a customer. */
const doers: Partial<Record<string, Facet>> = {
  ...{ sell: 'seller', earn: 'seller', collect: 'seller', work: 'seller', charge: 'seller' },
  ...{ buy: 'customer', pay: 'customer', spend: 'customer', owe: 'customer' },
};

/** What a person can be at that place of the sentence. */
export function rolesOf(part: Part, parts: readonly Part[]): Facet[] {
  const at = parts.indexOf(part);
  const doersIn = (some: readonly Part[]) => some.flatMap(({ senses }) => senses.flatMap((one) => doers[one] ?? []));
  const [earlier, next] = [doersIn(parts.slice(0, at)).at(-1), doersIn(parts.slice(at))[0]];
  if (part.link === 'to') return ['customer'];
  if (part.link === 'by') return [earlier ?? 'seller'];
  // "Cash from Ngozi" may have been hers, or have come through her.
  if (part.link === 'from' && isNamed(part, (facet) => facet === 'seller') && !earlier) return [];
  if (part.link === 'from') return [earlier === 'customer' ? 'seller' : 'customer'];
  if (next) return [next];
  // "Who sold more, Ngozi or Samuel?"
  if (earlier && parts.some(({ senses }) => senses.includes('who'))) return [earlier];
  // "What did I sell Musa?" names a customer, "What did I pay Musa?" neither.
  return earlier === 'seller' ? ['customer'] : earlier ? [] : ['seller', 'customer'];
}
