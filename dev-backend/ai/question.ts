import dayjs from 'dayjs';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { groupBy } from '../core/lists';
import type { ReportScope } from '../insights/scope';
import { type Facet, type Found, facets, isOfGoods, isPerson, type Named, nameAt, namesIn } from './names';
import { before, counterpart, type Period, periodAt } from './period';
import { spelled } from './spelling';
import { type Group, type Topic, topics } from './topics';
import { phraseAt, wordsOf } from './words';

/** What an answer was about, which a question like "and last month?" takes up again. */
export interface About {
  topic: string;
  /** What the words mean, but for days. The name of goods is a "title" there, any other one a "name". */
  senses: string[];
  periods: Period[];
  /** What it is narrowed to. */
  only: Partial<Record<Facet, Named[]>>;
  /** The days that were spoken of last, and those before: "Which month was better?" */
  days?: Period;
  past?: Period[];
  /** Who or what came first in the answer: "she", "it". */
  first?: About['only'];
  /** It may mean any of these. */
  whom?: Named[];
  /** Those who were asked about one after the other: "Who sold more?" */
  rivals?: About['only'];
}

/** What a question is about, and the words in it that were not understood. */
interface Reading {
  about: About | null;
  unclear: string[];
}

/** Some words that mean one thing. */
interface Part {
  text: string;
  /** The word before. */
  link: string;
  /** None, where nothing is known of them. */
  sense: string;
  found?: Found;
  period?: Period;
}

const times = ['day', 'week', 'month'];
const nouns = [...times, ...'product category size colour customer seller people store supplier method'.split(' ')];
const records = 'sale spend order return task bill single'.split(' ');
const verbs = 'sell buy order pay spend owe collect earn return work'.split(' ');
/** Words of the same kind take each other's place: what is listed, which of them, and what is told of it. */
const ranks = 'most least latest earliest average compare less change not good bad big'.split(' ');
const kinds = [
  [...nouns, 'which', 'what', 'who', 'each', 'tell', 'all'],
  ranks,
  'much many range worth price'.split(' '),
];
const states = topics.flatMap((topic) => Object.keys(topic.states ?? {}));
const isForm = (sense: string) => kinds.flat().includes(sense);
const isName = (sense: string) => sense === 'name' || sense === 'title';
const isNamed = ({ found }: Part, isMeant: (facet: string) => boolean) => Object.keys(found ?? {}).some(isMeant);

/** By what a figure is listed ("which customers", "the best day", "who"), and what is counted in "how many sales". */
export function shapeOf(senses: readonly string[], { parts, facets, days }: Topic): { by?: Group; many?: string } {
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const person = has('buy', 'pay', 'owe', 'return') || !facets.includes('seller') ? 'customer' : 'seller';
  let [by, many, other]: (string | undefined)[] = [];
  for (const [at, sense] of senses.entries()) {
    const link = senses[at - 1] ?? '';
    const isRecord = records.includes(sense);
    const noun = isRecord ? 'of' : sense === 'people' ? person : sense;
    if (link === 'many' && isName(sense)) many ??= 'product';
    if (!isRecord && !nouns.includes(sense)) continue;
    if (link === 'many' || (isRecord && /^(most|least)$/.test(link) && sense !== 'single')) many ??= sense;
    else if (isRecord && link === 'big') continue;
    else if (/^(which|each|most|big|least|latest|earliest|compare)$/.test(link) || sense === 'single') by ??= noun;
    else if (!isRecord) other ??= noun;
  }
  if (has('who') && (!by || by === 'of')) by = person;
  if (has('when') && !has('latest', 'earliest') && days !== 'now') by ??= 'day';
  // "Customer wey buy pass", "the cashier with the most sales"
  if (has('most', 'least', 'not')) by ??= (!has('what') && other) || parts || 'of';
  return { by: (by === 'category' && facets === 'purpose' ? 'purpose' : by) as Group, many };
}

/** What the business itself buys, pays or owes is another matter than what customers do. */
const ours: Partial<Record<string, string>> = { buy: 'order', pay: 'spend', owe: '', return: '' };

/** Reads words one after the other, the longest name, phrase or span of days first. */
function partsOf(data: Data, scope: ReportScope, question: string, earlier: readonly Period[]): Part[] {
  const names = namesIn(data, scope);
  const today = dayjs(dayIn(scope.organization.timezone, scope.now));
  // "20-25 Nov", "the first of May"
  const asked = question.replace(/^\W*(good )?(morning|afternoon|evening|hi|hello|hey)\b/i, '');
  const plain = asked.replace(/(?<=[\d\s])[-–] ?(?=\d)/g, ' to ').replace(/\bfirst of\b/gi, '1st of');
  const words = spelled(wordsOf(plain), names);
  const isCompared = words.some((_, at) => phraseAt(words.slice(at, at + 3))?.senses.includes('compare'));
  const parts: Part[] = [];
  const have = (...senses: string[]) => parts.some(({ sense }) => senses.includes(sense));

  function daysAt(rest: readonly string[]) {
    const text = rest.join(' ');
    const base = parts.findLast(({ period }) => period)?.period ?? earlier.at(-1);
    const back = /^(?:the )?(?:(day|week|month|year) )?before(?: that)?$/.exec(text);
    const days = back && base && { period: before(base, today, back[1]), length: back[0].length };
    const found = days ?? periodAt(text, today, isCompared);
    return found && { period: found.period, length: text.slice(0, found.length).split(' ').length, senses: ['days'] };
  }

  // Who does it: "we", or whoever is named right before.
  let doer: string | undefined;
  for (let at = 0; at < words.length; ) {
    const rest = words.slice(at, at + 8);
    const name = nameAt(names, rest);
    const title = name && { ...name, senses: [isOfGoods(Object.keys(name.found)[0] ?? '') ? 'title' : 'name'] };
    const meanings = [daysAt(rest), phraseAt(rest), title].flatMap((one) => one ?? []);
    const { length, senses, ...meant } = meanings.sort((a, b) => b.length - a.length)[0] ?? { length: 1, senses: [''] };
    const part: Part = { ...meant, text: rest.slice(0, length).join(' '), link: words[at - 1] ?? '', sense: '' };
    at += length;
    const { text, link, period, found } = part;
    const last = parts.at(-1);
    const next = phraseAt(words.slice(at, at + 8))?.senses[0] ?? '';
    const isDay = period && period.first === period.last && !/^(to|yester)day/.test(text);
    const isUnclear =
      // "From Monday" may be Monday alone, and "by Monday" isn't.
      (period && (link === 'by' || (link === 'from' && isDay))) ||
      // What people buy with shoes isn't the shoes.
      (link === 'with' && isNamed(part, isOfGoods)) ||
      // "My main costs" are not those of a store called Main, and nobody knows what went from one store to another.
      (found?.store && /^(my|our|the)$/.test(link) && [...nouns, ...records].includes(next)) ||
      (found?.store && link === 'to' && !have('order', 'missing', 'coming', 'compare')) ||
      (found?.store && link === 'from' && have('get', 'collect', 'order')) ||
      // Two people in a row are somebody whom nobody knows.
      (last?.text.endsWith(link) && isNamed(last, isPerson) && isNamed(part, isPerson));
    // "The goods that got lost"
    if (text === 'that' && last?.text === link && (last.found || nouns.includes(last.sense))) continue;
    for (const sense of isUnclear ? [''] : senses) {
      const isSomebody = isNamed(part, (facet) => isPerson(facet) || facet === 'supplier');
      if (isSomebody || /^(we|he|it|who|customer|people|seller|supplier)$/.test(sense)) doer = sense;
      // "How much are we owed?", "Who did Samuel sell to?"
      const isOurs = doer === 'we' && text !== 'owed';
      const isTheirs = doer && sense === 'spend' && !/^(we|seller)$/.test(doer);
      parts.push({ ...part, sense: isTheirs ? 'buy' : ((isOurs ? ours[sense] : sense) ?? sense) });
      const who = parts.findIndex((one) => one.sense === 'who');
      if (sense === 'sell' && doer !== 'who' && parts[who])
        parts.splice(who, 1, { ...parts[who], sense: 'which' }, { ...parts[who], sense: 'customer' });
    }
  }
  // "Have we sold any?" isn't about what we have.
  const isHelper = ({ sense }: Part) => sense === 'have' && have(...verbs);
  return parts.filter((part) => !/^(filler|we)$/.test(part.sense) && !isHelper(part));
}
/** Who does what: somebody of the staff, or a customer. */
const doers: Partial<Record<string, Facet>> = {
  ...{ sell: 'seller', earn: 'seller', collect: 'seller', work: 'seller', charge: 'seller' },
  ...{ buy: 'customer', pay: 'customer', owe: 'customer' },
};

/** What a person can be at that place of the sentence. */
function rolesOf(part: Part, parts: readonly Part[]): Facet[] {
  const at = parts.indexOf(part);
  const doersIn = (some: readonly Part[]) => some.flatMap(({ sense }) => doers[sense] ?? []);
  const [earlier, next] = [doersIn(parts.slice(0, at)).at(-1), doersIn(parts.slice(at))[0]];
  if (part.link === 'to') return ['customer'];
  if (part.link === 'by') return [earlier ?? 'seller'];
  // "Cash from Ngozi" may have been hers, or have come through her.
  if (part.link === 'from' && isNamed(part, (facet) => facet === 'seller') && !earlier) return [];
  if (part.link === 'from') return [earlier === 'customer' ? 'seller' : 'customer'];
  if (next) return [next];
  // "Who sold more, Ngozi or Samuel?"
  if (earlier && parts.some(({ sense }) => sense === 'who')) return [earlier];
  // "What did I sell Musa?" names a customer, "What did I pay Musa?" neither.
  return earlier === 'seller' ? ['customer'] : earlier ? [] : ['seller', 'customer'];
}

/** What a question says, with what it takes up from the one before. */
interface Wording {
  parts: readonly Part[];
  senses: readonly string[];
  periods: readonly Period[];
  known: About['only'];
  /** Where it says only what is new. */
  rest?: About;
  /** "Which sells best?" is about one of those that were spoken of. */
  isWithin?: boolean;
}

const facetsOf = (only: About['only']) => facets.filter((facet) => only[facet]);

/** What the names of a question stand for in a topic, and those that it has no use for. */
function narrow(facets: readonly string[], { parts, known }: Wording) {
  const only: About['only'] = {};
  const unclear: string[] = [];
  let whom: Named[] | undefined;
  for (const part of parts.filter(({ found }) => found)) {
    const possible = (Object.keys(part.found ?? {}) as Facet[]).filter((one) => facets.includes(one));
    // "Ngozi or Samuel" do the same.
    const isNext = /^(and|or|than|vs|against|with)$/.test(part.link);
    const facet =
      possible.find((one) => !isPerson(one) || known[one] || (isNext && only[one])) ??
      rolesOf(part, parts).find((one) => possible.includes(one));
    const all = (facet && part.found?.[facet]) ?? [];
    // "Etim" is the one among those who were just spoken of.
    const same = all.filter(({ label }) => facet && known[facet]?.some((one) => one.label === label));
    const meant = same.length ? same : all;
    if (meant.length > 1) whom = meant;
    if (facet) only[facet] = [...(only[facet] ?? []), ...meant];
    else unclear.push(part.text);
  }
  return { only, unclear, whom };
}

/** Words that any topic takes, and those that come with what it can be narrowed to or listed by. */
const general =
  'much many which what tell most least single each compare less change have is place store everywhere together' +
  ' day week month latest earliest when how big all range name title';
const wordsOfFacets: Record<string, string> = {
  ...{ product: 'product category size colour', purpose: 'category', seller: 'seller who people' },
  ...{ customer: 'customer who people', supplier: 'supplier', method: 'method' },
};

/** What a topic makes of a question; nothing, where it isn't about that at all. */
function readAs(data: Data, scope: ReportScope, topic: Topic, wording: Wording): Reading | null {
  const { parts, senses, known } = wording;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const facets = ['store', ...topic.facets.split(' ')];
  const { by } = shapeOf(senses, topic);
  const { only: own, unclear, whom } = narrow(facets, wording);
  const places = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));
  // "And compared to Main?"
  const rival = wording.rest && has('compare') && facetsOf(own)[0];
  const here = rival === 'store' ? places.filter(({ keys }) => scope.stores.includes(keys[0] ?? 0)) : [];
  if (rival)
    own[rival] = groupBy([...(known[rival] ?? here), ...(own[rival] ?? [])], ({ label }) => label).flatMap(
      ([, [one]]) => one ?? [],
    );
  if (!own.store && (by === 'store' || has('everywhere'))) own.store = places;
  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isOver = (facet: string) =>
    own.product ? isOfGoods(facet) : facet === by && !known[facet as Facet]?.[1] && !wording.isWithin;
  const only = { ...Object.fromEntries(Object.entries(known).filter(([facet]) => !isOver(facet))), ...own };
  const several = Object.values(only).some((choices) => choices.length > 1);

  const [cues = '', others, never] = topic.words.split(' / ');
  const said = [...senses, ...Object.keys(only).map((facet) => `@${facet}`), ...(only.store?.[1] ? ['stores'] : [])];
  const isSaid = (words = ' ') => words.split('|').some((some) => some.split(' ').every((word) => said.includes(word)));
  const words = [cues, others, general, ...Object.keys(topic.states ?? {}), ...topic.measures.map(({ on }) => on)];
  const takes = [...words, ...facets.map((facet) => wordsOfFacets[facet])].join(' ').split(/[ |]/);
  const isOwn = (sense: string) => parts.some((part) => part.sense === sense);
  const isStrange = (sense: string) => !takes.includes(sense) && !isOwn(sense);
  if (!isSaid(cues) || isSaid(never) || senses.some(isStrange)) return null;
  if (Object.keys(only).some((facet) => !facets.includes(facet))) return null;

  // What is owed or left is so right now, whatever days were spoken of before.
  const isOfDays = topic.days === 'growing' || isOwn('days') || (wording.rest && topic.days !== 'now');
  const periods = isOfDays ? [...wording.periods] : [];
  const isSplit = by || several || periods.length > 1;
  const today = dayjs(dayIn(scope.organization.timezone, scope.now));
  const isLater = parts.some(({ link }) => /^(than|with|to|on|vs|versus|against|pass|beat)$/.test(link));
  const other = !isSplit && has('compare') && periods[0] && counterpart(periods[0], today, isLater);
  if (other) periods.push(other);

  const isIdle = ({ sense, period, link, found }: Part) => {
    // How things are right now says nothing of other days. A budget is one for the whole month.
    if (period && topic.days === 'now')
      return period[topic.name === 'budgets' ? 'last' : 'first'] !== today.format('YYYY-MM-DD');
    // "November last year" names no two spans, and "who bought more than last month?" compares each one with himself.
    if (period && periods.indexOf(period) === 1)
      return (
        (by && !times.includes(by)) ||
        /what (good )?(sell|buy)/.test(senses.join(' ')) ||
        !(has('compare') || /^(and|or)$/.test(link))
      );
    if (period) return periods.indexOf(period) > 1;
    // Who bought "bags and shoes" may have bought both.
    if (found) return link === 'and' && by === 'customer' && Object.keys(found).some(isOfGoods);
    if (/^(compare|each|together)$/.test(sense)) return !isSplit && !other && !has('average');
    if (sense === 'change') return Boolean(by);
    if (sense === 'not') return !/^(customer|product|category|size|colour)$/.test(by ?? '');
    // "Size 42" says no more than "42".
    if (/^(day|week|month|category|size|colour|method)$/.test(sense) && !`${cues} ${others}`.includes(sense))
      return by !== sense && by !== 'purpose' && !has('average') && !(sense in only);
    return !takes.includes(sense);
  };
  unclear.push(...parts.filter(isIdle).map(({ text }) => text));
  periods.sort((a, b) => b.last.localeCompare(a.last) || b.first.localeCompare(a.first));
  const rivals = Object.fromEntries(
    facetsOf(own).map((facet) => [facet, [...(wording.rest?.rivals?.[facet] ?? []), ...(own[facet] ?? [])]]),
  );
  return { about: { topic: topic.name, senses: [...senses], periods, only, rivals, whom }, unclear };
}

/** What was said takes the place of its like in the question before: "and the worst?", "by day?", "how many?" */
function joined(own: readonly string[], earlier: readonly string[]): string[] {
  const first = kinds.findIndex((kind) => own.some((sense) => kind.includes(sense)));
  const replaced = first < 0 ? [] : [...kinds.slice(first).flat(), 'compare', 'less', 'change'];
  // "When was the last sale?" "Who made it?"
  if (own.some((sense) => states.includes(sense))) replaced.push(...states);
  const isKept = (sense: string) => !replaced.includes(sense) || (first === 0 && /^(lat|earli)est$/.test(sense));
  const rest = earlier.filter((sense) => isKept(sense) && !(isName(sense) && own.some(isName)));
  const place = earlier.findIndex((sense) => !isKept(sense));
  // What was made of goods was sold: "How many was that?"
  return rest.toSpliced(place < 0 ? rest.length : place, 0, ...own).map((sense) => (sense === 'earn' ? 'sell' : sense));
}

const goesOn = /^\W*(and|so|ok|(what|wat|how) about)\b/i;
/** "How many sales?" goes on, too. */
const verb =
  /\b(s|is|are|was|were|do|does|did|has|have|had|sells?|sold|buys?|bought|spent|paid|makes?|made|dey|don)\b/i;

/** What "she", "it" and "which one" stand for after an answer. Where they stand for nothing, they have no sense. */
function resolved(all: readonly Part[], earlier: About | null | undefined) {
  const spoken = { ...earlier?.only, ...earlier?.first };
  const person = [spoken.customer, spoken.seller].find((some) => some?.length === 1);
  const thing = spoken.product ?? spoken.order ?? spoken.supplier ?? spoken.purpose;
  const topic = topics.find(({ name }) => name === earlier?.topic);
  const several = facets.find((facet) => earlier?.only[facet]?.[1]);
  const group = (earlier && topic && (several ?? shapeOf(earlier.senses, topic).by ?? topic.parts)) || '';
  const listed = group === 'of' && spoken.product ? 'product' : group;
  const parts = all.flatMap((part, at): Part[] => {
    const next = all[at + 1];
    const isWhich = listed && part.sense === 'which' && !next?.found && !nouns.includes(next?.sense ?? '');
    if (isWhich) return nouns.includes(listed) ? [part, { ...part, sense: listed }] : [];
    const isThing = part.sense === 'it' && (/^(it|its|that|this)$/.test(part.text) || !person || thing);
    if (isThing) return earlier ? [] : [{ ...part, sense: '' }];
    if (part.sense !== 'it' && part.sense !== 'he') return [part];
    const facet = spoken.customer === person ? 'customer' : 'seller';
    return [person ? { ...part, sense: 'name', found: { [facet]: person } } : { ...part, sense: '' }];
  });
  // "How many are there?" asks for people, where people were listed.
  const isOfPeople = isPerson(listed) && !earlier?.senses.some((sense) => /^(most|least|many)$/.test(sense));
  const isCount = isOfPeople && parts.every(({ sense }) => /^(many|have)$/.test(sense));
  return { parts: isCount ? parts.map((part) => ({ ...part, sense: '' })) : parts, spoken, thing };
}

/**
 * What somebody asks for: by itself, or as far as that can't stand alone, about what was spoken of before. What goes on
 * with a question that had no answer (null) has none either.
 */
export function understand(data: Data, scope: ReportScope, question: string, earlier?: About | null): Reading {
  const all = partsOf(data, scope, question, earlier?.periods ?? []);
  const { parts, spoken, thing } = resolved(all, earlier);
  const unknown = parts.filter(({ sense }) => !sense);
  if (unknown.length || !parts.length) return { about: null, unclear: unknown.map(({ text }) => text) };

  const own = parts.flatMap(({ period }) => period ?? []);
  const senses = parts.flatMap(({ sense }) => (sense === 'days' ? [] : sense));
  const text = senses.join(' ');
  const isOn = (...some: string[]) => all.some(({ sense }) => some.includes(sense));
  // "How much did we sell?" says it all, "who was the best?" and "who made the fewest?" don't, and "best customer" does.
  const isOpen =
    senses.every((sense) => isForm(sense) || isName(sense) || (sense === 'how' && isOn('compare'))) ||
    /^(who|which \w+) earn( good| bad)? (most|least)$/.test(text);
  const isPair = isOn('compare') && senses.filter(isName).length > 1;
  const isWhole = !isOpen || isPair || /good.* (customer|seller|product|title)/.test(text);
  // "How many are left?", "Which colour sells best?"
  const isElliptic = /many(?! (name|title|sale|customer|product|people|order|spend))|(size|colour)(?!.*title)/.test(
    text,
  );
  const isWithin = parts.length > all.length;
  const refers = isOn('it') || isWithin || isElliptic;
  if (refers && earlier === null) return { about: null, unclear: [] };

  const alone: Wording = { parts, senses, periods: own, known: {} };
  const attempts: Wording[] = [];
  if (earlier) {
    const { only, rivals, periods: last, past = [] } = earlier;
    const [isCompared, isNew] = [isOn('compare'), senses.some(isForm)];
    const periods = own.length || isOn('latest', 'earliest') ? own : last;
    // After two days were compared, "which product was best?" is about the later one.
    const both = own.length && !(isCompared && own.length === 1) ? own : [...own, ...last.slice(0, isNew ? 1 : 2)];
    const days = isCompared && isOn(...times) && !own.length ? [...last, ...past] : both;
    const store = only.store ? { store: only.store } : {};
    const known = isCompared ? { ...only, ...rivals } : isOn('all') ? store : only;
    const rest = { ...alone, periods: days, senses: joined(senses, earlier.senses), known, rest: earlier };
    if (!isWhole || (isOn('it') && !thing)) attempts.push(rest);
    else if (isCompared && rivals && !own.length) attempts.push({ ...alone, periods, known });
    else if (refers && thing) attempts.push({ ...alone, periods, known: isWithin ? only : spoken, isWithin });
    else if (isOn('he') || goesOn.test(question) || !verb.test(question))
      attempts.push({ ...alone, periods, known: store });
    if (isWhole && (refers || isOn('he'))) attempts.push(rest);
  }
  const isFirst = earlier === undefined && !goesOn.test(question);
  const isOwn = isWhole || isFirst || (earlier && senses.some(isName));
  if (isOwn && (!isWhole || !attempts.length)) attempts.push(alone);
  // "Annex yesterday?", "how many blouses?"
  if (isOwn && isOpen && (own[0] || senses.some((sense) => isName(sense) || ranks.includes(sense))))
    attempts.push({ ...alone, senses: [...senses, /many title/.test(text) ? 'left' : 'sell'] });

  let unclear: string[] | undefined;
  for (const attempt of attempts) {
    const readings = topics.flatMap((topic) => readAs(data, scope, topic, attempt) ?? []);
    const clear = readings.find((reading) => !reading.unclear.length);
    if (clear) return clear;
    unclear ??= readings.map((reading) => reading.unclear).sort((a, b) => a.length - b.length)[0];
    if (attempt.rest && readings.length) break;
  }
  return { about: null, unclear: unclear ?? [] };
}
