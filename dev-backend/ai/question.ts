import dayjs from 'dayjs';
import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { type Facet, type Found, facets, isOfGoods, isPerson, type Named, nameAt, namesIn, peopleIn } from './names';
import { coming, counterpart, type Period, periodAt, todayIn, todayOnly } from './period';
import { spelled } from './spelling';
import { type Group, type Topic, topics } from './topics';
import { isSaid, phraseAt, wordsOf } from './words';

/** What figures are narrowed to. */
export type Only = Partial<Record<Facet, Named[]>>;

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

const nouns =
  'hour|weekday|day|week|month|product|category|size|colour|customer|seller|people|store|supplier|vendor|method';
const splits = ['hour', 'day', 'week', 'month', 'category', 'size', 'colour', 'method'];
const records = 'sale|spend|order|return|bill|budget';
const things = `${nouns}|${records}|times|title`;
/** Words of one kind take each other's place: what is listed, which of it comes first, and what is told of it. */
const kinds = [
  `${nouns}|which|what|who|when|each|tell|all`,
  'most|least|latest|earliest|average|compare|with|less|change|not|big',
  'much|money|many|times|together|worth|apiece',
].map((senses) => new RegExp(`^(${senses})$`));
const kindOf = (sense: string) => kinds.findIndex((kind) => kind.test(sense));
export const isAct = (sense: string) => kindOf(sense) < 0 && !/^(name|title|days|piece|filler|everywhere)$/.test(sense);
const unique = <One>(all: One[], by: (one: One) => string) => [...new Map(all.map((one) => [by(one), one])).values()];
/** Whatever either question is narrowed to. */
function both(some: Only, others: Only = {}): Only {
  const named = (facet: Facet) => unique([...(some[facet] ?? []), ...(others[facet] ?? [])], ({ label }) => label);
  return Object.fromEntries(facets.map((facet) => [facet, named(facet)]).filter(([, all]) => all?.length));
}

/** What a figure is listed by, and what is counted. */
function shapeOf(senses: readonly string[], { parts, facets, days, who }: Topic): Pick<About, 'by' | 'many'> {
  const person = who ?? (/buy|pay|owe|spend/.test(`${senses}`) || !facets.includes('seller') ? 'customer' : 'seller');
  const text = senses.join(' ').replace(/\bpeople\b/g, person);
  const find = (pattern: string) => new RegExp(`\\b${pattern}\\b`).exec(text)?.[1];
  const many = find(`many (?:open |pending )?(${things})`) ?? find(`^(?!.*much).*(?<!big )(?:most|least) (${records})`);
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

const greeting = /^\W*(good )?(morning|afternoon|evening|day)\b\W*/i;
const goesOn = /^\W*(and|so|ok|then|just|only|(what|wat|how) about)\b/i;

/** Reads words one after the other, the longest name, phrase or span of days first. */
function partsOf(data: Data, scope: ReportScope, question: string, earlier?: About | null): Part[] {
  const names = namesIn(data, scope);
  const today = todayIn(scope);
  // "20-25 Nov"
  const said = question
    .replace(greeting, '')
    .replace(goesOn, '')
    .replace(/\bsince (this )?morning\b/i, 'today')
    .replace(/\bsince the (?:beginning of the |start of the )?(week|month|year)(?: began| started)?\b/i, 'this $1')
    // "Cash, card and transfer"
    .replace(/(\w+), (\w+),? and /, '$1 and $2 and ');
  const text = said.replace(/(?<=[\d\s])[-–] ?(?=\d)/g, ' to ');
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
    const alike = kinds.map((kind) => isAlone && nameAt(names, [rest[0] ?? '', ...kind]));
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
  // "The goods that I ordered, have they come?"
  const isSaidBefore = (at: number) => parts.slice(0, at).some(({ sense }) => /^(title|product)$/.test(sense));
  const isAskedBefore = parts.some(({ sense }) => /^(much|many|together)$/.test(sense));
  return parts.filter(
    ({ sense }, at) =>
      sense !== 'filler' && !(sense === 'it' && isSaidBefore(at)) && !(sense === 'asked' && at && isAskedBefore),
  );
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
interface Wording {
  parts: readonly Part[];
  senses: readonly string[];
  periods: readonly Period[];
  known: Only;
  /** It says only what is new. */
  isRest?: boolean;
}

/** Words that any topic takes. */
const general =
  'much money many which what tell most least each compare less change have is place store everywhere together with' +
  ' hour day weekday week month latest earliest when how big all range name title piece';

/** What a topic makes of a question; nothing, where it isn't about that, or says more than the books can tell. */
function readAs(data: Data, scope: ReportScope, topic: Topic, wording: Wording): About | null {
  const { parts, senses, known, isRest } = wording;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const { many, ...shape } = shapeOf(senses, topic);
  const today = todayIn(scope);
  const places = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));

  const own: Only = {};
  let whom: Named[] | undefined;
  const spokenOf = parts.flatMap(({ found }) => found?.store ?? []);
  const stores = (spokenOf[0] ? spokenOf : (known.store ?? [])).flatMap(({ keys }) => keys);
  const isHere = ({ store }: Named) => !store || (stores[0] ? stores : scope.stores).includes(store);
  for (const part of parts.filter(({ found }) => found)) {
    const possible = facets.filter((one) => part.found?.[one] && `store ${topic.facets}`.split(' ').includes(one));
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
  // "Who did better?" is about the two who were spoken of.
  const isAmong = has('compare') && by && known[by as Facet]?.[1];
  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isOver = (facet: string) =>
    (has('phone') && facet !== 'customer') ||
    (own.product && own.product[0]?.label !== known.product?.[0]?.label
      ? isOfGoods(facet)
      : facet === by && facet !== 'product' && !isAmong);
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

  const named = parts.flatMap(({ period }) => period ?? []);
  // What is owed or left is so right now, whatever days were spoken of before.
  const isNow = topic.days === 'now';
  const isAhead = topic.days === 'ahead';
  const isTime = /hour|day|week|month/.test(by ?? '');
  const periods = isAhead
    ? named.map((one) => coming(one, today))
    : !isNow && (topic.days === 'growing' || named[0] || isRest)
      ? [...wording.periods]
      : [];
  const isRanked = parts.some(({ sense }) => /most|least|compare/.test(sense)) && !periods[1];
  const isSplit = by || several || periods.length > 1;
  const isLater = parts.some(({ link, period }) => period && /^(than|to|on|vs|versus|against|pass|beat)$/.test(link));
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
    named[1] && !has('compare') && !parts.some(({ link, period }) => period && /^(and|or)$/.test(link)),
    by && isPerson(by) && own[by as Facet]?.length === 1,
    !several && parts.some(({ link, found }) => found && link === 'than'),
    // Sizes and colours are counted there.
    has('piece') && has('low', 'out', 'expired', 'expiring'),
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
  return { topic: topic.name, senses: [...senses], by, many, periods, only, whom };
}

/** What was said takes the place of its like in the question before: "and the worst?", "by day?", "how many?" */
function joined(own: readonly string[], { senses, periods }: About, isThan: boolean): string[] {
  // In "how many units" nothing is listed by.
  const listing = own.filter((_, at) => own[at - 1] !== 'many');
  const first = Math.min(...listing.map(kindOf).filter((kind) => kind >= 0));
  // "Better than Samuel?" "And Adaeze?"
  const isOver = (one: string) => (/compare|with/.test(one) && !periods[1]) || (isThan && kindOf(one) === 0);
  const isKept = (one: string) => (kindOf(one) < first && !isOver(one)) || (first === 1 && kindOf(one) > 1);
  const place = senses.findIndex((one) => !isKept(one));
  // Who is the lowest has made no lowest sale.
  const meant = own.filter((one) => one !== 'big' || !own.includes('who'));
  return senses.filter(isKept).toSpliced(place < 0 ? senses.length : place, 0, ...meant);
}

/** Reads a question by itself, or as far as it can't stand alone, as one about what was spoken of before. */
export function understand(data: Data, scope: ReportScope, question: string, told?: About | null) {
  const said = partsOf(data, scope, question, told);
  const isOn = (...some: string[]) => said.some(({ sense }) => some.includes(sense));
  const isHere = isOn('it', 'he', 'there', 'asked');
  const earlier = told?.isPast && !isHere ? null : told;
  const { size, colour, ...first } = earlier?.first ?? {};
  const isThat = first.product || /\b(that (size|colou?r)|it)\b/i.test(question);
  // "Who owes the most?" "What did they buy?"
  const owed = isOn('buy') && isOn('what') && said.length < 4 && { of: earlier?.owed };
  const spoken: Only = both(
    {},
    { ...earlier?.only, ...first, ...owed, ...(isThat && size && { size }), ...(isThat && colour && { colour }) },
  );
  const person = (['customer', 'seller', 'supplier'] as const).find((facet) => spoken[facet]?.length === 1);
  const she = person ? { sense: 'name', found: { [person]: spoken[person] } } : { sense: '' };
  const isNamed = said.some(({ found }) => found?.customer || found?.seller);
  const parts = said
    .map((part) => (part.sense === 'he' && (!isNamed || isOn('compare')) ? { ...part, ...she } : part))
    .filter(({ sense }) => !/^(i|it|he|there)$/.test(sense));
  const unclear = parts.filter(({ sense }) => !sense || sense === 'unknown').map(({ text }) => text);
  const own = parts.flatMap(({ period }) => period ?? []);
  const plain = parts.flatMap(({ sense }) => (sense === 'days' ? [] : sense));
  // "Which sells best?" is one of those that were listed.
  const isOfList = new RegExp(`which(?! (${things}))`).test(plain.join(' '));
  // "Which ones?" asks for no days.
  const listed = nouns
    .split('|')
    .filter((noun) => noun === earlier?.by && isOfList && (plain[1] || !/day|week|month/.test(noun)));
  // What is made, once there was talk of profit, is profit, and goods have a price.
  const made = earlier?.senses.includes('profit') ? 'profit' : 'earn';
  const isGoods = earlier?.topic === 'stock' || earlier?.first?.product;
  const asked = isGoods && !isOn('worth', 'together') ? 'price' : 'much';
  const much = earlier?.topic === 'stock' && !plain[1] ? 'price' : 'much';
  const isOf = (facet: Facet) => said.some(({ found }) => found?.[facet]);
  const is = isOf('purpose') ? ['latest', 'spend'] : [spoken.product || isOf('product') ? 'is' : 'much'];
  // "What did it cost?" asks for the sum of an order.
  const cost = isOn('it') && !isGoods && !isOf('product') ? 'much' : 'cost';
  const meant: Record<string, string[]> = {
    cost: [cost],
    ...{ which: ['which', ...listed], earn: [made], asked: [asked], much: [much], is },
    ...(earlier?.by && !new RegExp(`each (${nouns})`).test(plain.join(' ')) && { each: ['each', earlier.by] }),
  };
  const senses = plain.flatMap((one) => meant[one] ?? one);
  const text = senses.join(' ');

  // "How many sales?", "And Ngozi?", "Which was best?"
  const isOpen = !senses.some((one, at) => isAct(one) && (senses[at - 1] !== 'many' || !records.includes(one)));
  const isRanked = /most|least|compare/.test(text);
  const isCompared = senses.includes('compare');
  const isPair = isCompared && senses.filter((one) => /name|title/.test(one)).length > 1;
  // "How many are left?", "Which colour sells best?", "And the price?" are about the goods that were spoken of.
  const isOfGoods = new RegExp(`many(?! (${things}))|size|colour|price|charge|apiece|missing|title|^(?!.*worth).*left`);
  const isOfThem =
    isOfGoods.test(text) && !parts.some(({ found }) => found?.product) && (!earlier || (spoken.product ?? spoken.of));
  // "Who bought?"
  const isShort =
    (said.length < (/^(wh|much)/.test(text) ? 3 : 2) || (plain.length === 1 && own[0])) &&
    /sell|buy|pay|order|earn/.test(text);
  const isPaid = /^(much )?pay spend$/.test(text);
  const isOfIt = isOn('it', 'there', 'asked') || isPaid || (isOn('phone') && !isNamed) || isOfThem || isOfList;
  const isWithin = Boolean(isOfIt || (isShort && !isOpen));
  const isOther = new RegExp(`${nouns}|title${isOn('he') && !isNamed ? '' : '|name'}`).test(
    text.replace(/which (day|week|month)/, ''),
  );
  // "Which sold more this month?"
  const isOfTwo = isOpen || (/which|who/.test(text) && !isOther);
  const isHalf = isCompared ? !isPair && own.length < (isOfTwo ? 2 : 1) : isOpen && isOn('together') && !own.length;
  const leans = isWithin || isOn('he') || goesOn.test(question) || isHalf;
  const isOfSales = (sense: string) => /^(how|sell|sale|earn)$/.test(sense);
  const isElse =
    !isOpen &&
    !(earlier?.senses.some(isOfSales) && senses.some(isOfSales)) &&
    senses.some((sense) => isAct(sense) && !earlier?.senses.includes(sense));
  // Several came first, so that none is "it".
  const isTie = (earlier?.first || /first one/i.test(question)) && !Object.keys(earlier?.first ?? {}).length;
  const wasRanked = /most|least|latest|earliest/.test(`${earlier?.senses}`);
  // "Sales and profit" are two questions.
  const isNothing =
    (isTie && (isOn('it', 'he') || (isOfGoods.test(text) && !isRanked))) ||
    // "How many did we sell?" is about all goods that were listed.
    (isOn('there') && spoken.store?.length !== 1) ||
    (isOfList && isOn('it') && plain[1] && !listed[0] && !spoken.product && !spoken.method) ||
    (/stock/.test(`${earlier?.topic}`) &&
      !isOpen &&
      !isOn('low', 'out', 'expired', 'expiring') &&
      isOfGoods.test(text) &&
      !isOfThem &&
      !isOn('title')) ||
    // "Order them!"
    /^\W*(re)?(order|stock|buy|pay|sell) (it|them|him|her|more)\b/i.test(question) ||
    // "How much did we pay?" For what? "Have we paid the rent?" When?
    (isPaid && !spoken.purpose) ||
    (isOn('pay', 'collect') &&
      (isOn('have') || isOf('purpose')) &&
      !isOn('much', 'what', 'when', 'latest') &&
      !own.length) ||
    // "What is first?" may be the best. "Of them in navy?" may be of all, or of the best.
    (isOpen && !isOn('when') && isOn('earliest') && /first/i.test(question)) ||
    (isOpen && isOn('it') && wasRanked && parts.some(({ found }) => found)) ||
    // "When did we order it?" Only what is open?
    (isOn('it') && !isOpen && /\b(open|pending|coming|late|missing)\b/.test(`${earlier?.senses}`)) ||
    // "Which was best?" Of the goods, or of the weeks that were spoken of?
    (/^which (most|least)$/.test(text) && earlier && !earlier.by && !earlier.only.product) ||
    // Of one sale there is nothing on another day.
    (leans && spoken.of && own.length) ||
    // "We sold so much, and Samuel?" "Together?"
    (isHalf &&
      !isHere &&
      earlier?.before &&
      `${Object.keys(earlier.before.only)}` !== `${Object.keys(earlier.only)}`) ||
    // "Total for today?" Of what was spoken of, or of all?
    (earlier && isOpen && isOn('together') && own.length) ||
    // "So what is left?" may be about money.
    (goesOn.test(question) && isOn('left') && !isOfThem && !parts.some(({ found }) => found?.product)) ||
    (isOn('it') && isElse && Object.keys(spoken).every((facet) => facet === 'store'));
  const isBare = isOpen && !isPair && !(isRanked && new RegExp(`${nouns}|title`).test(text));
  const isLost = earlier === null && (leans || isBare);
  // "Why?" and "Is it enough?" change nothing of what is spoken of.
  const stays = !own.length && parts.every(({ sense, found }) => sense && !found && (isHere || sense === 'unknown'));
  const past = told && stays ? { ...told, isPast: true as const } : null;
  const isNext =
    /next/.test(text) && wasRanked && !own.length && senses.every((one) => one === 'next' || kindOf(one) >= 0);
  if (earlier && isNext)
    return { about: { ...earlier, isPast: undefined, skip: (earlier.skip ?? 0) + 1 }, unclear, leans, past };
  if (unclear.length || !said.length || isNothing || isLost) return { about: null, unclear, leans, past };

  const name = peopleIn(data, scope).seller.get(scope.standing.membership.user) ?? '';
  const isOwn = isOn('i') && !scope.standing.isLeader;
  const self = isOwn && { seller: [{ label: name, keys: [name] }] };
  // The store that was spoken of stays so.
  const store = spoken.store?.length === 1 && { store: spoken.store };
  const alone: Wording = { parts, senses, periods: own, known: { ...store, ...self } };
  const tries: Wording[] = [];
  if (earlier) {
    const isThan = parts.some(({ link, period }) => period && link === 'than');
    const other = isHalf && !isThan && !isOther ? earlier.before : undefined;
    // "They sold more than last week. What did they buy there?"
    // After "which was the best day?" that day is meant.
    const best = wasRanked && !isRanked && /day|week|month/.test(`${earlier.by}`) && earlier.days;
    const before = best ? [best] : isOpen || isCompared ? earlier.periods : earlier.periods.slice(0, 1);
    const isOver = ({ first, last }: Period) => !isOpen && own.some((one) => one.first <= last && first <= one.last);
    const last = unique(
      [...own, ...before.filter((one) => !isOver(one)), ...(other?.periods ?? [])],
      ({ words }) => words,
    );
    const isRest = isOpen && !isPair;
    // "Which customers bought the most?" "And which products?"
    const isAlike = goesOn.test(question) && new RegExp(`^which (?!size|colour)(${nouns})$`).test(text);
    const isOfFirst =
      /\b(it|there)\b/i.test(question) ||
      (!isRanked && !isAlike && !isOfList && (isOfIt || spoken.of || (isOpen && /who|what|which|when/.test(text))));
    const taken = isRest || isWithin || other ? both(isOfFirst ? spoken : earlier.only, other?.only) : { ...store };
    const whole = {
      ...alone,
      periods: own[0] && !isCompared ? own : last,
      known: { ...taken, ...(isOn('it') && store), ...self },
    };
    // "Who sold the most?" "How much?"
    const ofFirst = earlier.senses.filter((one) => kindOf(one) < 0 || one === 'much');
    if (wasRanked && text === 'much' && !own[0] && Object.keys(earlier.first ?? {})[0])
      tries.push({ ...whole, senses: [...ofFirst, 'much'], known: spoken });
    if (!isRest && leans) tries.push(whole);
    if (isRest || isOn('it', 'he')) tries.push({ ...whole, isRest: true, senses: joined(senses, earlier, isThan) });
  }
  if (!leans || !earlier) {
    // "Red shoes?", "Annex yesterday?", "Rent last month?"
    const isPlain =
      (!/what|which|who|when|many/.test(text) || isOn('together')) && (own[0] || senses.some((one) => kindOf(one) < 2));
    const isPrice = !own[0] && /^(much )?title( much)?$/.test(text) && text !== 'title';
    const verbs = [...(isPrice ? ['price'] : []), ...(own[0] || isRanked ? [] : ['have']), 'sell', 'spend'];
    tries.push(alone);
    if (isOpen && (isRanked || isPlain) && !(earlier && isBare))
      tries.push(...verbs.map((verb) => ({ ...alone, senses: [...senses, verb] })));
  }
  // What waits for approval is meant on.
  if (earlier?.topic === 'approvals' && !own[0]) tries.unshift({ ...alone, senses: [...senses, 'pending'] });
  for (const wording of tries)
    for (const topic of topics) {
      const about = readAs(data, scope, topic, wording);
      const before = wording.isRest && earlier ? { only: earlier.only, periods: earlier.periods } : undefined;
      // After "who sold the most?", "how much in cash?" may be about the first one, or about all.
      const isUnsure = before && wasRanked && !isRanked && topic.name !== earlier?.topic;
      if (about)
        return {
          about: isUnsure ? null : { ...about, before },
          unclear,
          leans: wording !== alone && !own[0] && !parts.some(({ found, sense }) => found || sense === 'compare'),
        };
    }
  return { about: null, unclear, leans, past };
}
