import dayjs from 'dayjs';
import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { type Facet, facets, isOfGoods, isPerson, type Named, type Only, peopleIn } from './names';
import { goesOn, type Part, partsOf, withoutRemarks } from './parts';
import { coming, counterpart, type Period, todayIn } from './period';
import { type Group, type Topic, topics } from './topics';

/** What an answer was about, for the question that goes on with it. */
export interface About {
  topic: string;
  /** Which of the topic's figures it is. */
  measure: number;
  /** What was said beside names and days. */
  senses: string[];
  /** By what the figure is listed: "which customers", "the best day", "who". */
  by?: Group;
  periods: Period[];
  only: Only;
  /** How many of a ranking were told before: "Who is next?" */
  skip?: number;
  /** The days that were spoken of last. */
  days?: Period;
  /** Who or what came first in the answer, if that is but one. */
  first?: Only;
  /** The sales for which a customer owes. */
  owed?: Named[];
  /** Those that were spoken of one after the other: "Who sold more?" */
  both?: Only;
  /** It may mean any of these people. */
  whom?: Named[];
  /** What it was narrowed to before, where it may mean that again, or all. */
  either?: Only;
  /** It is about the first one of a ranking. */
  isOfFirst?: boolean;
  /** What it took over from the question before: the answer begins with it. */
  taken?: { only: Only; days?: Period };
}

const nouns =
  'hour|weekday|day|week|month|product|category|size|colour|customer|seller|people|store|supplier|vendor|method';
const records = 'sale|spend|order|return|bill|budget';
const ranks = 'most|least|latest|earliest|compare|less|change|average|not';
/** They say how something is asked for, not what. */
const isWay = (sense: string) =>
  new RegExp(
    `^(#.*|by|much|is|many|what|which|those|who|when|each|tell|money|worth|together|everywhere|people|store|size|colour|next|${ranks})$`,
  ).test(sense);

/** "Which day", "the best customer" and "how many sales" are one word each: what is listed, and what is counted. */
function framed(senses: readonly string[]): Pick<Wording, 'senses' | 'by'> | null {
  const by = new Set<string>();
  const text = senses
    .join(' ')
    .replace(new RegExp(`\\bmany (?:(open|pending|new) )?(${nouns}|${records})\\b`), '#$2 $1')
    .replace(/\b(most|least) (sale|return)\b/, '$1 #$2')
    .replace(
      new RegExp(`\\b(which|each|most|least|latest|earliest|who|compare) (?:big )?(busy )?(${nouns})\\b`, 'g'),
      (_, way, busy, noun) => {
        by.add(noun);
        return `${way} by ${busy ?? ''}`;
      },
    );
  const others = text.includes('seller')
    ? 'seller'
    : /\b(big|which (\w+ )*(spend|order|sale|bill))\b/.test(text)
      ? 'of'
      : undefined;
  const all = text.split(' ').filter((sense) => sense && !/^(seller|big)$/.test(sense));
  return by.size > 1 ? null : { senses: [...new Set(all)], by: [...by][0] ?? others };
}

/** Words that any question may have. */
const always =
  'much is what which those have money together tell place product people customer store size colour everywhere with'.split(
    ' ',
  );
const listing = `by|who|when|each|${ranks}?`;

/** Whether a question says all that a line wants, and nothing beside what the line allows. */
function fits(line: string, said: readonly string[]): boolean {
  const groups = line
    .replace('*', listing)
    .split(' ')
    .map((group) => ({
      isFree: group.endsWith('?'),
      isBanned: group.startsWith('!'),
      words: group.replace(/[?!]/, '').split('|'),
    }));
  const isKnown = (sense: string) =>
    /^@/.test(sense) || [always, ...groups.map(({ words }) => words)].some((some) => some.includes(sense));
  return (
    said.every(isKnown) &&
    groups.every(({ isFree, isBanned, words }) => isFree || words.some((word) => said.includes(word)) !== isBanned)
  );
}

/** What a person is in a sentence: somebody who sells, who buys, or either. */
function rolesOf({ link }: Part, senses: readonly string[]): Facet[] {
  const isOn = (...some: string[]) => some.some((sense) => senses.includes(sense));
  if (isOn('buy', 'pay', 'owe', 'spend') || (link === 'to' && !isOn('compare'))) return ['customer'];
  return isOn('sell', 'earn', 'collect') ? ['seller'] : ['seller', 'customer'];
}

interface Wording extends Pick<About, 'senses' | 'periods'> {
  by?: string;
  parts: readonly Part[];
  /** What pronouns stand for, or what the question before was narrowed to. */
  known: Only;
  /** It has a pronoun. */
  isPointing?: boolean;
  /** It says only what is new. */
  isRest?: boolean;
  isOfFirst?: boolean;
}

/** What a topic makes of a question; nothing, where no line of it reads like that. */
function readAs(data: Data, scope: ReportScope, topic: Topic, wording: Wording, told?: About | null): About | null {
  const { parts, senses, known, isRest } = wording;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const today = todayIn(scope);

  const spokenOf = parts
    .flatMap(({ found }) => found?.store ?? known.store ?? [])
    .flatMap(({ keys }) => keys.map(Number));
  const places = spokenOf[0] ? spokenOf : scope.stores;

  const own: Only = {};
  let whom: Named[] | undefined;
  for (const part of parts) {
    if (!part.found) continue;
    if (part.sense === 'told') {
      for (const facet of facets) if (part.found[facet]) own[facet] = [...(own[facet] ?? []), ...part.found[facet]];
      continue;
    }
    // "Bags" are goods before they are "Paper bags" that were paid for.
    const found: Only = { ...part.found, ...(part.found.product && { purpose: undefined }) };
    const possible = facets.filter((one) => found[one] && `store ${topic.facets}`.split(' ').includes(one));
    const facet = possible.find((one) => !isPerson(one)) ?? rolesOf(part, senses).find((one) => possible.includes(one));
    // Two of a kind are joined by a word: "shoes and bags".
    if (!facet || (own[facet] && !/^(and|or|than|vs|versus|against|with|to)$/.test(part.link))) return null;
    const all = found[facet] ?? [];
    const here = all.filter(({ store }) => !store || has('everywhere') || places.includes(store));
    const meant = here[0] ? here : all;
    if (meant[1]) whom = meant;
    // "More than cash?" compares it with what was spoken of.
    own[facet] = [...(own[facet] ?? (part.link === 'than' ? known[facet] : null) ?? []), ...meant];
  }
  if (has('everywhere'))
    own.store = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));

  const person =
    topic.who ?? (has('buy', 'pay', 'owe', 'spend') || !topic.facets.includes('seller') ? 'customer' : 'seller');
  const pair = facets.find((facet) => own[facet]?.[1]);
  const isRanked = has('most', 'least', 'not');
  const by =
    (has('who') && pair === 'store'
      ? pair
      : wording.by === 'people' || (!wording.by && has('who'))
        ? person
        : (wording.by as Group | undefined)) ??
    (has('which', 'those') || isRanked ? pair : undefined) ??
    (has('when') && !has('latest', 'earliest') && topic.days !== 'now' ? 'day' : undefined) ??
    (isRanked ? (topic.parts ?? 'of') : undefined);
  if (by === 'store' && !own.store)
    own.store = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));
  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isKept = ([facet, all]: [string, Named[]]) =>
    own.product ? !isOfGoods(facet) : facet !== by || isOfGoods(facet) || all[1];
  const only: Only = { ...Object.fromEntries(Object.entries(known).filter(isKept)), ...own };
  if (Object.keys(only).some((facet) => facet !== 'store' && !topic.facets.split(' ').includes(facet))) return null;

  // What sells best is a matter of units, who sells the most one of money.
  const isOfGoodsRank =
    isOfGoods(by === 'category' ? 'product' : (by ?? '')) &&
    (isRanked || has('compare')) &&
    !has('much', 'money', 'earn');
  const said = [
    ...senses,
    ...Object.keys(only).map((facet) => `@${facet}`),
    ...(isOfGoodsRank ? ['goods'] : []),
    ...(wording.periods[0] ? ['@days'] : []),
  ];
  const measure = topic.measures.findIndex(({ asks }) => asks?.split(' / ').some((line) => fits(line, said)));
  if (measure < 0) return null;

  const isNow = topic.days === 'now';
  const isAhead = topic.days === 'ahead';
  const isTimed = !isNow && !isAhead;
  const named = parts.flatMap(({ period }) => period ?? []);
  const isThen = parts.some(({ text, period }) => period && /\b(then|that|same)\b/.test(text));
  // Whoever names no days where there have to be some goes on talking of the same ones.
  const lacksDays =
    /growing|today/.test(topic.days ?? '') && !wording.periods[0] && !has('latest', 'earliest', 'pending', 'together');
  const taken = lacksDays && told?.periods[0];
  const periods = isAhead
    ? wording.periods.map((one) => coming(one, today))
    : isTimed
      ? taken
        ? [taken]
        : [...wording.periods]
      : [];
  const several = Object.values(only).some((choices) => choices.length > 1);
  const isTime = /hour|day|week|month/.test(by ?? '');
  const isLater = parts.some(
    ({ link, period }) => period && /^(than|to|on|with|vs|versus|against|pass|beat)$/.test(link),
  );
  const isSplit = by || several || periods[1];
  const other = !isSplit && has('compare') && named[0] && periods[0] && counterpart(periods[0], today, isLater);
  if (other) periods.push(other);
  const now = today.format('YYYY-MM-DD');
  const isWrong = [
    has('those') && !isRanked && !(has('compare') && only[by as Facet]?.[1]),
    periods.some(({ first, last }) => (isAhead ? last < now : first > now)),
    isNow && (named.some(({ first }) => first !== now) || has('latest', 'earliest', 'when')),
    periods[2] || (periods[1] && (by || several)),
    isLater && by && has('compare'),
    // One day is no best one, and neither is one month.
    isTime && by !== 'hour' && isRanked && periods[0] && dayjs(periods[0].first).isSame(periods[0].last, by as 'day'),
    has('compare') && !isSplit && !other,
    has('not') && !/customer|product|category|size|colour/.test(by ?? ''),
    // "Do they mostly pay by card?" asks about the other ways, too.
    isRanked && by === 'method' && own.method?.length === 1,
    // After a question without an answer, nobody can tell which days are meant.
    lacksDays && told === null,
    /size|colour/.test(by ?? '') && !only.product,
    by && !isTime && by !== 'of' && by !== 'store' && by !== topic.who && !`${topic.facets} category`.includes(by),
    has('average') && by && !isTime,
    has('compare') && (isTime || (has('what') && periods[1])),
    has('change') && by,
    // "Did I sell more than Samuel?"
    has('compare') &&
      !several &&
      parts.some(({ link, found }) => found && /^(than|to|with|vs|versus|against)$/.test(link)),
    has('customer', 'people') && !topic.facets.includes('customer'),
    named[1] && !has('compare') && !parts.some(({ link, period }) => period && /^(and|or)$/.test(link)),
  ];
  if (isWrong.some(Boolean)) return null;
  periods.sort((a, b) => b.last.localeCompare(a.last) || b.first.localeCompare(a.first));
  // "Who owes the most?" may be about the one store that was spoken of, or about all.
  const isFull = !isRest && !wording.isPointing && !has('together', 'everywhere') && !parts.some(({ found }) => found);
  const isAlike = topic.name === told?.topic;
  const left = Object.entries((isFull && told?.only) || {}).filter(
    ([facet, all]) => !only[facet as Facet] && !all[1] && facet !== by && (isAlike || facet === 'store'),
  );
  // Whoever names no other days goes on talking of the same place.
  const isThere =
    told?.only.store?.length === 1 &&
    !(isRest || wording.isPointing || only.store || by === 'store' || has('together', 'everywhere')) &&
    (taken || (isAlike && isFull)) &&
    (!named[0] || isThen);
  const either = left.length > 0 && !isThere && Object.fromEntries(left);
  if (isThere) only.store = told.only.store;
  const both = Object.fromEntries(
    Object.entries(own).flatMap(([facet, all]) => {
      const before = (isRest && { ...told?.only, ...told?.both }[facet as Facet]) || [];
      return before[0] ? [[facet, [...before, ...all]]] : [];
    }),
  );
  return {
    ...{ topic: topic.name, measure, senses: [...senses], by, periods, only, whom, both, ...(either && { either }) },
    ...(((taken && !isRest && !only.of) || isThere) && {
      taken: { only: isThere ? { store: told.only.store } : {}, days: taken || undefined },
    }),
  };
}

/** What a pronoun may stand for. */
const pronouns: Record<string, readonly Facet[]> = {
  it: ['product', 'purpose', 'of'],
  they: ['product', 'customer', 'seller'],
  he: ['customer', 'seller', 'supplier'],
  there: ['store'],
  kind: ['size', 'colour'],
};

/** The one thing or person that was told last; null, where there were several. */
function lastOf(told: About | null | undefined, some: readonly Facet[]): Only | null {
  for (const spoken of [told?.first ?? {}, told?.only ?? {}]) {
    const [facet, other] = some.filter((one) => spoken[one]?.[0]?.label);
    if (!facet) continue;
    if (spoken[facet]?.[1] || other || (facet !== 'store' && told?.only[facet]?.[1])) return null;
    const { size, colour } = spoken;
    return { [facet]: spoken[facet], ...(facet === 'product' && { ...(size && { size }), ...(colour && { colour }) }) };
  }
  return {};
}

export interface Understood {
  about?: About;
  /** Words that nothing is known of. */
  unclear: string[];
  /** It goes on with something, and nobody can tell with what. */
  leans: boolean;
}

/** Reads a question by itself, or as one that goes on with what was told last. */
export function understand(
  data: Data,
  scope: ReportScope,
  question: string,
  told?: About | null,
  ranked?: About | null,
): Understood {
  const namesOf = (text: string) =>
    partsOf(data, scope, text)
      .flatMap(({ found, text }) => (found ? text : []))
      .join(' ');
  const all = partsOf(data, scope, withoutRemarks(question, namesOf), told);
  // "Musa, has he paid?"
  const isNamedHere = ({ sense }: Part, at: number) =>
    pronouns[sense]?.some((facet) => all.slice(0, at).some(({ found }) => found?.[facet])) &&
    !all.some((one) => one.sense === 'compare');
  const said = all.filter((part, at) => !isNamedHere(part, at));
  const unclear = said.filter(({ sense }) => !sense || sense === 'unknown').map(({ text }) => text);
  const isOn = (sense: string) => said.some((part) => part.sense === sense);
  // A pronoun is a name that was told last.
  const parts = said.map((part) => {
    const found = pronouns[part.sense] && lastOf(told, pronouns[part.sense] ?? []);
    return found && Object.keys(found).length ? { ...part, sense: 'told', found } : part;
  });
  const isLost = parts.some(({ sense }) => sense in pronouns);
  const isTie = parts.some(({ sense }) => pronouns[sense] && !lastOf(told, pronouns[sense] ?? []));
  const frame = framed(
    parts.flatMap(({ sense }) => (/^(days|name|title|told|piece|i)$/.test(sense) || sense in pronouns ? [] : sense)),
  );
  const leans = goesOn.test(question) || Object.keys(pronouns).some(isOn);
  if (unclear.length || isTie || !frame || !parts.length) return { unclear, leans };

  const { senses } = frame;
  // After "only in Annex, or altogether?"
  if (told?.either && !senses.every((sense) => /together|everywhere|much/.test(sense))) return { unclear, leans: true };
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const isRest = senses.every((sense) => isWay(sense) || (isLost && told?.senses.includes(sense)));
  if (has('next') && isRest && ranked) return { about: { ...ranked, skip: (ranked.skip ?? 0) + 1 }, unclear, leans };

  const periods = parts.flatMap(({ period }) => period ?? []);
  const self =
    isOn('i') && !scope.standing.isLeader && peopleIn(data, scope).seller.get(scope.standing.membership.user);
  const known: Only = self ? { seller: [{ label: self, keys: [self] }] } : {};
  const whole: Wording = { parts, periods, known, isPointing: Object.keys(pronouns).some(isOn), ...frame };
  const tries: Wording[] = [];
  const isNamed = parts.some(({ found }) => found?.product);
  // "Which sells best?" is one of those that were spoken of.
  const isAmong = has('who') && has('compare') && told?.both;
  const isOfThose = has('those') && parts.filter(({ found }) => found).length < 2;
  // Whoever owes something was asked about for what they had bought.
  const owed = told?.owed && /^(what|when) buy$/.test(senses.join(' ')) && !periods[0] && { of: told.owed };
  if (isOfThose && told) tries.push({ ...whole, ...amongOf(told, has('compare')) });
  else if (!isLost) {
    tries.push({ ...whole, known: { ...known, ...owed, ...(isAmong && told?.both) } });
    // "How many are left?" "Got a phone number?"
    const implied = lastOf(told, has('phone') ? ['customer'] : ['product']);
    if (!isNamed) tries.push({ ...whole, known: { ...known, ...implied } });
    if (!told && isRest && !goesOn.test(question) && (periods[0] || frame.by))
      tries.push(...['sell', 'spend'].map((verb) => ({ ...whole, senses: [...senses, verb] })));
  }
  const rest = told && isRest && restOf(told, whole);
  if (rest)
    tries[(goesOn.test(question) && !whole.isPointing) || (told.first && !periods[0]) ? 'unshift' : 'push'](rest);
  for (const one of tries)
    for (const topic of topics) {
      const isOther = one.isRest || (isOfThose && !told?.only.product && one.by !== 'store');
      const about = (!isOther || topic.name === told?.topic) && readAs(data, scope, topic, one, told);
      if (about) return { about: { ...about, isOfFirst: one.isOfFirst }, unclear, leans };
    }
  return { unclear, leans };
}

/** "Which of them?" is about those who were spoken of one after the other, or about what was listed. */
const amongOf = ({ both, by, only }: About, isCompared: boolean) => {
  const [pair] = isCompared ? Object.keys(both ?? {}) : [];
  return { by: pair ?? by ?? 'product', known: pair ? { ...only, ...both } : only };
};

/** "And last month?", "who?", "which was the best?": what is new takes the place of its like. */
function restOf(told: About, whole: Wording): Wording | null {
  const { senses, by, periods, parts } = whole;
  const isRank = (sense: string) => ranks.includes(sense);
  const wasRanked = told.senses.some(isRank);
  const isCompared = senses.includes('compare');
  // "And colour?"
  const isNoun =
    senses.length > 0 &&
    !periods[0] &&
    !parts.some(({ found }) => found) &&
    senses.every((sense) => /^(size|colour|store|product|people|customer)$/.test(sense));
  // "Was it more than in October?" may be about all, or about the first one.
  if (isNoun || (wasRanked && isCompared) || (told.isOfFirst && !senses.length)) return null;
  const isOfFirst = wasRanked && senses.length > 0 && !senses.some(isRank);
  const verbs = told.senses
    .map((sense) => (senses.includes('most') ? sense.replace(/^#(?=sale|return|order|bill)/, '') : sense))
    .filter((sense) => !isWay(sense) || (/^(#.*|many)$/.test(sense) && !/much|many|money|#|is|who/.test(`${senses}`)));
  return {
    ...whole,
    isRest: true,
    isOfFirst,
    senses: senses.length ? [...verbs, ...senses] : told.senses,
    by: senses.length ? (by ?? (senses.some(isRank) ? told.by : undefined)) : told.by,
    periods:
      isCompared && !/who|those/.test(`${senses}`)
        ? [...periods, ...told.periods]
        : periods[0]
          ? periods
          : told.periods,
    known:
      senses.includes('together') && !whole.isPointing && !parts.some(({ found }) => found)
        ? {}
        : { ...told.only, ...(isOfFirst && told.first) },
    ...((senses.includes('those') || (senses.includes('who') && isCompared)) && amongOf(told, isCompared)),
  };
}
