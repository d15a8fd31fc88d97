import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { type Found, isOfGoods, nameAt, namesIn, type Only } from './names';
import { type Period, periodAt, todayIn, todayOnly } from './period';
import { spelled } from './spelling';
import { isSame, phraseAt, wordsOf } from './words';

/** Some words that mean one thing. */
export interface Part {
  text: string;
  /** The word before. */
  link: string;
  /** None, where nothing is known of them. */
  sense: string;
  found?: Found;
  period?: Period;
}

/** It goes on with what was said before. */
export const goesOn =
  /^\W*(((and|so|ok) )?(the )?same( thing)? (for|with|in|at)|and|so|ok|then|just|only|(what|wat|how) about)\b/i;

/** Reads words one after the other, the longest name, phrase or span of days first. */
export function partsOf(
  data: Data,
  scope: ReportScope,
  question: string,
  earlier?: { only: Only; days?: Period } | null,
): Part[] {
  const names = namesIn(data, scope);
  const today = todayIn(scope);
  // "20-25 Nov"
  const said = question
    .replace(goesOn, '')
    .replace(/\b(?:the )?whole of\b/i, '')
    .replace(/\b(?:since )?(?:the )?(?:(?:beginning|start) of the|whole|entire) (week|month|year)\b/i, 'this $1')
    .replace(/\b(?:for |in )?the (?:month|year) of\b/i, 'in')
    .replace(/\bsince (?:this )?morning\b/i, 'today')
    .replace(/^\W*(?:is|are) (.+) (?:selling|moving|doing) well\b/i, '$1 sales')
    .replace(/^(\W*how (?:much|many) .*) (?:per|every|(?:in |on )?an?(?: normal| average)?) day\W*$/i, '$1 average day')
    .replace(/\b(day|week|month) by \1\b/i, 'for each $1')
    .replace(/\b([my])td\b/i, (_, unit) => `this ${unit.toLowerCase() === 'm' ? 'month' : 'year'}`)
    .replace(/\bfor (\w+ (?:days|weeks|months)\b)/i, 'in the last $1')
    .replace(/\b(?:what|how much) do (?:we|i|you) sell (.{9,}) for\W*$/i, 'price of $1');
  const text = said.replace(/(?<=[\d\s])[-–] ?(?=\d)/g, ' to ').replace(/\bor (by|in|with) /gi, 'or ');
  // "In Main only?"
  const words = spelled(wordsOf(text.replace(/^\W*((?:\w+ ){0,2}\w+) (only|alone)\W*$/, '$1')), names);
  const isCompared = words.some((_, at) => phraseAt(words.slice(at, at + 3))?.senses.includes('compare'));
  const parts: Part[] = [];
  const titles = earlier?.only.product?.[0]?.label.split(', ').map((label) => wordsOf(label).join(' ')) ?? [];
  // After "travel bags" or "Woven travel bag" that is a travel bag.
  const kinds = [titles[0] ?? '', titles[0]?.replace(/^\S+ ?/, '') ?? '']
    .filter((kind) => kind && titles.every((one) => one.endsWith(kind)))
    .map((kind) => kind.split(' '));

  for (let at = 0; at < words.length; ) {
    const rest = words.slice(at, at + 8);
    // After linen blouses, "the ankara one" and "and ankara?" are blouses.
    const own = nameAt(names, rest);
    const isAlone = own?.length === 1 && (words.length < 3 || goesOn.test(question));
    const alike = kinds.map(
      (kind) => isAlone && !isSame(rest[0] ?? '', kind.at(-1) ?? '') && nameAt(names, [rest[0] ?? '', ...kind]),
    );
    const whole = alike.find((one, at) => one && one.length > (kinds[at]?.length ?? 0));
    const name = whole ? { ...whole, length: 1 } : own;
    const title = name && { ...name, senses: [isOfGoods(Object.keys(name.found)[0] ?? '') ? 'title' : 'name'] };
    const last = parts.findLast(({ period }) => period)?.period ?? earlier?.days;
    const { period: found, rest: others = '' } = periodAt(rest.join(' '), today, isCompared, last) ?? {};
    // "Monday and Tuesday", said on a Tuesday.
    const isToday = rest[0] === today.format('dddd').toLowerCase() && today.diff(last?.last, 'day') === 1;
    const period = found && isToday ? todayOnly(today) : found;
    const days = period && { period, senses: ['days'], length: rest.length - wordsOf(others).length };
    const meanings = [days, phraseAt(rest), title].flatMap((one) => one ?? []);
    const { length, senses, ...meant } = meanings.sort((a, b) => b.length - a.length)[0] ?? { length: 1, senses: [''] };
    // "And November" is one name of days.
    const link = days && rest[0] === 'and' ? 'and' : (words[at - 1] ?? '');
    const part = { ...meant, text: rest.slice(0, length).join(' '), link };
    parts.push(...senses.map((sense): Part => ({ ...part, sense })));
    at += length;
  }
  const isNamed = (part?: Part) => part?.found || /^(most|least|big|latest|earliest)$/.test(part?.sense ?? '');
  return parts.flatMap((part, at) => {
    if (part.sense === 'filler') return [];
    // "What do I make on each pot?"
    if (part.sense === 'each' && parts[at + 1]?.sense === 'title') return { ...part, sense: 'apiece' };
    if (part.sense !== 'one') return part;
    // "The biggest one", "what does one blouse earn?", "how many of one?"
    if (isNamed(parts[at - 1])) return [];
    return { ...part, sense: parts[at + 1]?.sense === 'title' ? 'apiece' : 'it' };
  });
}

/** What somebody says beside the question: "I’m off to the market", "Samuel isn’t here today". */
const remark =
  /^(?:(?:hi|hello|ok|quick one)\W*$|(?:(?:hi|hello|ok|so|and|but)\W+)?(?:i['’]?m |i am |i (?:want|have|need) to (?!know|see|hear)|my \w+ (?:is|wants|says)|some(?:one|body) (?:is|wants)|an? (?:wo)?(?:man|lady|customer|girl|boy|guy) |there['’]?s an? |(?!how|what|who|when|which|where|why)\w+ (?:isn['’]?t|is not|is) (?:here|in|out|off|away|on leave|sick|not)\b))/i;

const clausesOf = (text: string) => text.split(/(?<=[,.;!?:])\s+/);
export const isRemark = (text: string) => clausesOf(text).every((one) => remark.test(one) && !one.endsWith('?'));

/** Of what is only remarked, the names count: it says whom the question is about. */
export const withoutRemarks = (question: string, namesOf: (text: string) => string) =>
  isRemark(question)
    ? question
    : clausesOf(question)
        .map((one) => (isRemark(one) ? namesOf(one) : one))
        .join(' ');
