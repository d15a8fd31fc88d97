import dayjs from 'dayjs';
import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { type Facet, facets, isOfGoods, isPerson, type Named, type Only } from './names';
import type { Part } from './parts';
import { coming, counterpart, type Period, todayIn } from './period';
import type { Group, Topic } from './topics';
import { isSaid } from './words';

/** What an answer was about, which a question like "and last month?" takes up again. */
export interface About {
  topic: string;
  /** What was told, and whether there has been a question without an answer since. */
  answer?: string;
  isPast?: true;
  /** What the words mean, but for days. The name of goods is a "title" there, any other one a "name". */
  senses: string[];
  /** By what a figure is listed ("which customers", "the best day", "who"), and what is counted in "how many sales". */
  by?: Group;
  many?: string;
  periods: Period[];
  only: Only;
  /** How many of a ranking were told before: "Who is next?" */
  skip?: number;
  /** The days that were spoken of last. */
  days?: Period;
  /** What it took the place of: "Which was better?" */
  before?: Pick<About, 'only' | 'periods'>;
  /** Who or what came first in the answer: "she", "it"; and the sales for which a customer owes. */
  first?: Only;
  owed?: Named[];
  /** It may mean any of these. */
  whom?: Named[];
  /** " in Annex", where it may mean only that, or all. */
  either?: string;
  /** What it took over without a word that points there: the answer begins with it. */
  taken?: Pick<About, 'only' | 'periods'>;
}

export const nouns =
  'hour|weekday|day|week|month|product|category|size|colour|customer|seller|people|store|supplier|vendor|method';
const splits = ['hour', 'day', 'week', 'month', 'category', 'size', 'colour', 'method'];
export const records = 'sale|spend|order|return|bill|budget';
export const things = `${nouns}|${records}|times|title`;
/** Words of one kind take each other's place: what is listed, which of it comes first, and what is told of it. */
const kinds = [
  `${nouns}|which|what|who|when|each|tell|all`,
  'most|least|latest|earliest|average|compare|with|less|change|not|big',
  'much|money|many|times|together|worth|apiece',
].map((senses) => new RegExp(`^(${senses})$`));
export const kindOf = (sense: string) => kinds.findIndex((kind) => kind.test(sense));
export const isAct = (sense: string) => kindOf(sense) < 0 && !/^(name|title|days|piece|filler|everywhere)$/.test(sense);

/** What a figure is listed by, and what is counted. */
function shapeOf(senses: readonly string[], { parts, facets, days, who }: Topic): Pick<About, 'by' | 'many'> {
  const person = who ?? (/buy|pay|owe|spend/.test(`${senses}`) || !facets.includes('seller') ? 'customer' : 'seller');
  const text = senses.join(' ').replace(/\bpeople\b/g, person);
  const find = (pattern: string) => new RegExp(`\\b${pattern}\\b`).exec(text)?.[1];
  const many =
    find(`many (?:open |pending )?(${things})`) ?? find(`^(?!.*much).*(?<!big )(?:most|least) (?!spend)(${records})`);
  const isRanked = find('(most|least|not|what.* compare)');
  const by =
    // "What did the last customer buy?" asks for goods.
    find(`(?:which|each|most|least|big|(?<!what.*)(?:latest|earliest)|compare) (?:sale |spend )?(${nouns})`) ??
    (find(`((?:big|latest|earliest|which) (?:${records})|(?<!who.*)big$)`) && 'of') ??
    (find('(who)') && person) ??
    (find('(when)') && !find('(latest|earliest)') && days !== 'now' ? 'day' : undefined) ??
    (isRanked && ((!find('(what)') && find(`(?<!many )(${nouns})`)) || parts || 'of')) ??
    find('(seller)');
  return { by: by as Group, many: many === 'title' ? 'product' : many };
}

/** What a person is in a sentence: somebody who sells, who buys, or either. */
function rolesOf({ link, found }: Part, senses: readonly string[]): Facet[] {
  const isOn = (...some: string[]) => some.some((sense) => senses.includes(sense));
  // "Did Ngozi sell on credit?"
  const isBought = isOn('buy', 'pay', 'owe', 'spend') && !isOn('sell');
  // "Cash from Ngozi" may have been hers, or have come through her.
  if (link === 'from') return isBought ? ['seller'] : found?.seller ? [] : ['customer'];
  if (isBought || (link === 'to' && !isOn('compare'))) return ['customer'];
  return isOn('sell', 'earn', 'collect') ? ['seller'] : ['seller', 'customer'];
}

/** What a question says, with what it takes up from the one before. */
export interface Wording {
  parts: readonly Part[];
  senses: readonly string[];
  periods: readonly Period[];
  known: Only;
  /** It says only what is new. */
  isRest?: boolean;
  /** What was asked last about some days. */
  talk?: Pick<About, 'only' | 'periods'> | null;
}

/** Words that any topic takes. */
const general =
  'much money many which what tell most least each compare less change have is place store everywhere together with' +
  ' hour day weekday week month latest earliest when how big all range name title piece';

/** What a topic makes of a question; nothing, where it isn't about that, or says more than the books can tell. */
export function readAs(data: Data, scope: ReportScope, topic: Topic, wording: Wording): About | null {
  const { parts, senses, isRest, talk } = wording;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const { many, ...shape } = shapeOf(senses, topic);
  const today = todayIn(scope);
  const places = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));

  // Whoever names no days where there have to be some, or "that day", goes on talking of the same days and place.
  const named = parts.flatMap(({ period }) => period ?? []);
  const isTimed = /growing|today/.test(topic.days ?? '') && !has('latest', 'earliest', 'pending');
  const lacksDays = isTimed && !isRest && !wording.periods[0];
  // The days may have been in a question that wasn't understood.
  if (lacksDays && talk === null) return null;
  const isThen = parts.some(({ text, period }) => period && /\b(then|that|same)\b/.test(text));
  // "Who bought?" and "how many came back?" are also about the same goods.
  const isBare = has('who', 'when', 'many') && !parts.some(({ found }) => found);
  const isTaken = ([facet]: [string, unknown]) => facet === 'store' || (isBare && isOfGoods(facet));
  const taken: Only = Object.fromEntries(Object.entries(((lacksDays || isThen) && talk?.only) || {}).filter(isTaken));
  const known: Only = { ...taken, ...wording.known };

  const own: Only = {};
  let whom: Named[] | undefined;
  const spokenOf = parts.flatMap(({ found }) => found?.store ?? []);
  const stores = (spokenOf[0] ? spokenOf : (known.store ?? [])).flatMap(({ keys }) => keys);
  const isHere = ({ store }: Named) =>
    !store || has('everywhere') || (stores[0] ? stores : scope.stores).includes(store);
  for (const part of parts.filter(({ found }) => found)) {
    // "Bags" are goods before they are "Paper bags" that were paid for.
    const found: Only = { ...part.found, ...(part.found?.product && { purpose: undefined }) };
    const possible = facets.filter((one) => found[one] && `store ${topic.facets}`.split(' ').includes(one));
    const roles = rolesOf(part, senses);
    const facet = possible.find((one) => !isPerson(one)) ?? roles.find((one) => possible.includes(one));
    // Two of a kind are joined by a word: "shoes and bags".
    if (!facet || (own[facet] && !/^(and|or|than|vs|versus|against|with|to)$/.test(part.link))) return null;
    const all = part.found?.[facet] ?? [];
    const here = all.filter(isHere);
    const meant = here[0] ? here : all;
    if (meant.length > 1) whom = meant;
    // "More than cash?" compares it with what was spoken of.
    own[facet] = [...(own[facet] ?? (part.link === 'than' ? known[facet] : null) ?? []), ...meant];
  }
  // "Cash or transfer?" asks for these alone, whatever was listed before, and "which is better, Main or Annex?", too.
  const pair = facets.find((facet) => own[facet]?.[1]);
  const isOfPair = pair && new RegExp(`which(?! (${things}))`).test(senses.join(' '));
  const by = isOfPair ? pair : isRest && pair ? undefined : shape.by;
  if (!own.store && (by === 'store' || has('everywhere'))) own.store = places;
  // "Who did better?" and "and last month?" are about the two who were spoken of.
  const isAmong = (has('compare') || parts.every(({ period }) => period)) && by && known[by as Facet]?.[1];
  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isOver = (facet: string) =>
    (has('phone') && facet !== 'customer') ||
    (topic.name === 'stock' && isPerson(facet)) ||
    (own.product && own.product[0]?.label !== known.product?.[0]?.label
      ? isOfGoods(facet)
      : facet === by && (facet !== 'product' || facet in taken) && !isAmong);
  const kept: Only = Object.fromEntries(Object.entries(known).filter(([facet]) => !isOver(facet)));
  const only = { ...kept, ...own };
  const several = Object.values(only).some((choices) => choices.length > 1);

  const [cues = '', _, never] = topic.words.split(' / ');
  const said = [
    ...senses,
    ...parts.map(({ sense }) => sense),
    ...Object.keys(only).map((facet) => `@${facet}`),
    ...(only.store?.[1] ? ['stores'] : []),
  ];
  const { states = {}, measures } = topic;
  const words = [topic.words, topic.facets, general, ...Object.keys(states), ...measures.map(({ on }) => on)].join(' ');
  const isStrange = (sense: string) => !words.split(/[ |/]+/).includes(sense);
  const isOther = (facet: string) => facet !== 'store' && !topic.facets.includes(facet);
  if (
    !isSaid(cues, said) ||
    (never && isSaid(never.trim(), said)) ||
    senses.some(isStrange) ||
    Object.keys(only).some(isOther)
  )
    return null;

  // What is owed or left is so right now, whatever days were spoken of before.
  const isNow = topic.days === 'now';
  const isAhead = topic.days === 'ahead';
  const isTime = /hour|day|week|month/.test(by ?? '');
  const periods = isAhead
    ? (isRest ? wording.periods : named).map((one) => coming(one, today))
    : !isNow && (topic.days === 'growing' || named[0] || isRest || lacksDays)
      ? [...wording.periods, ...((lacksDays && talk?.periods.slice(0, 1)) || [])]
      : [];
  const isRanked = parts.some(({ sense }) => /most|least|compare/.test(sense)) && !periods[1];
  const isSplit = by || several || periods.length > 1;
  const isLater = parts.some(
    ({ link, period }) => period && /^(than|to|on|with|vs|versus|against|pass|beat)$/.test(link),
  );
  const other =
    !isSplit && has('compare') && !has('which', 'who') && periods[0] && counterpart(periods[0], today, isLater);
  if (other) periods.push(other);
  const isShared = periods.every(({ first }) => periods.every(({ last }) => first <= last));
  const now = today.format('YYYY-MM-DD');
  const isWrong = [
    periods.some(({ first, last }) => (isAhead ? last < now : first > now)),
    isNow && (named.some(({ first }) => first !== now) || has('latest', 'earliest', 'when')),
    // "Who bought more than last month?" compares each one with himself.
    periods[2] || (periods[1] && (has('compare') ? several || isShared : isTime)),
    by && !isTime && (periods[1] || (isLater && has('compare'))),
    // One day is no best one, and neither is one month.
    isTime && by !== 'hour' && isRanked && periods[0] && dayjs(periods[0].first).isSame(periods[0].last, by as 'day'),
    has('compare', 'each') && !isSplit && !other && !has('average'),
    // Each customer has bought more than once.
    has('average') && has('each') && !isTime,
    has('change') && by,
    has('not') && (!/customer|product|category|size|colour/.test(by ?? '') || (many && many !== by)),
    // "Do they mostly pay by card?" asks about the other ways, too.
    isRanked && by === 'method' && own.method?.length === 1,
    named[1] && !has('compare') && !parts.some(({ link, period }) => period && /^(and|or)$/.test(link)),
    !several && parts.some(({ link, found }) => found && link === 'than'),
    // Who has no name may have come twice, and sizes are listed, not counted.
    many &&
      many !== 'product' &&
      nouns.includes(many) &&
      !measures.some(({ noun, on }) => noun?.endsWith(many) || on?.includes(`#${many}`)),
    // "Size 42" says no more than "42".
    !has('average') && senses.some((one) => splits.includes(one) && ![by, many].includes(one) && !(one in only)),
  ];
  if (isWrong.some(Boolean)) return null;
  periods.sort((a, b) => b.last.localeCompare(a.last) || b.first.localeCompare(a.first));
  const still = Object.entries(taken).filter(([facet]) => only[facet as Facet] === taken[facet as Facet]);
  return {
    ...{ topic: topic.name, senses: [...senses], by, many, periods, only, whom },
    taken: { only: Object.fromEntries(still), periods: lacksDays ? periods : [] },
  };
}
