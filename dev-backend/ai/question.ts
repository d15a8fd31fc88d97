import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { facetsOf } from './figures';
import { type Facet, facets, type Named, type Only, peopleIn } from './names';
import { goesOn, partsOf } from './parts';
import type { Period } from './period';
import { type About, isAct, kindOf, nouns, readAs, records, things, type Wording } from './reading';
import { topics } from './topics';

const unique = <One>(all: One[], by: (one: One) => string) => [...new Map(all.map((one) => [by(one), one])).values()];
/** Whatever either question is narrowed to. */
function both(some: Only, others: Only = {}): Only {
  const named = (facet: Facet) => unique([...(some[facet] ?? []), ...(others[facet] ?? [])], ({ label }) => label);
  return Object.fromEntries(facets.map((facet) => [facet, named(facet)]).filter(([, all]) => all?.length));
}

/** What was said takes the place of its like in the question before: "and the worst?", "by day?", "how many?" */
function joined(own: readonly string[], { senses, periods }: About, isThan: boolean): string[] {
  // In "how many units" nothing is listed by.
  const listing = own.filter((_, at) => own[at - 1] !== 'many');
  const first = Math.min(...listing.map(kindOf).filter((kind) => kind >= 0));
  // "Better than Samuel?" "And Adaeze?"
  const isOver = (one: string) => (/compare|with/.test(one) && !periods[1]) || (isThan && kindOf(one) === 0);
  const isSum = own.includes('much') || own.includes('worth');
  const isKept = (one: string) => (kindOf(one) < first && !isOver(one)) || (first === 1 && kindOf(one) > 1);
  const place = senses.findIndex((one) => !isKept(one));
  return senses
    .filter((one) => isKept(one) && !(isSum && /piece|arrived/.test(one)))
    .toSpliced(place < 0 ? senses.length : place, 0, ...own);
}

/** Reads a question by itself, or as far as it can't stand alone, as one about what was spoken of before. */
export function understand(
  data: Data,
  scope: ReportScope,
  question: string,
  told?: About | null,
  ranked?: About | null,
  talk?: Wording['talk'],
) {
  const said = partsOf(data, scope, question, told);
  const isOn = (...some: string[]) => said.some(({ sense }) => some.includes(sense));
  const isHere = isOn('it', 'he', 'there', 'asked');
  // After "the dearest bag" and how many are left of it, "the cheapest one" is a bag again.
  const [best] = Object.values(ranked?.first ?? {}).flat();
  const isAgain = best && isOn('most', 'least') && told?.only.product?.[0]?.label === best.label;
  const isChoice = said.every(({ sense, found }) => found || /together|everywhere|much/.test(sense));
  const earlier = (told?.either ? !isChoice : told?.isPast && !isHere) ? null : isAgain ? ranked : told;
  const { size: _, colour: __, ...first } = earlier?.first ?? {};
  const isThat = first.product || /\b(that (size|colou?r)|it)\b/i.test(question);
  const isBoth = earlier?.senses.includes('compare') && /\bthe(y|m|ir)\b/i.test(question);
  // "Who owes the most?" "What did they buy?"
  const isFor = earlier?.topic === 'debts' && /\bwhat\b.*\bfor\W*$|\bfor what\W*$/i.test(question);
  const isOwed = !isBoth && (isFor || (isHere && /^\W*(what|when) \w+ \w+ (buy|bought)( it)?\W*$/i.test(question)));
  const owed = isOwed ? (earlier?.owed ?? earlier?.only.of ?? earlier?.first?.of) : undefined;
  const named = isBoth ? {} : isThat ? earlier?.first : first;
  const spoken: Only = { ...earlier?.only, ...named, ...(owed && { of: owed }) };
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
  const isOfList = /\bwhich one\b/i.test(question) || new RegExp(`which(?! (${things}))`).test(plain.join(' '));
  const listed = nouns.split('|').filter((noun) => noun === earlier?.by && isOfList);
  // What is made, once there was talk of profit, is profit, and goods have a price.
  const made = earlier?.senses.includes('profit') ? 'profit' : 'earn';
  const isGoods = earlier?.topic === 'stock' || (spoken.product && earlier?.topic !== 'orders');
  const isSum = isOn('worth', 'together') || (earlier?.topic === 'sales' && /\bthat\b/i.test(question));
  const asked = isGoods && !isSum ? 'price' : 'much';
  const isOf = (facet: Facet) => said.some(({ found }) => found?.[facet]);
  const is = isOf('purpose') ? ['latest', 'spend'] : [spoken.product || isOf('product') ? 'is' : 'much'];
  // "What did it cost?" asks for the sum of an order.
  const cost = isOn('it') && !isGoods && !isOf('product') ? 'much' : 'cost';
  // After prices, profit is that of one.
  const profit = /price|cost|charge|\bis\b/.test(`${earlier?.senses}`) ? ['profit', 'apiece'] : ['profit'];
  const meant: Record<string, string[]> = {
    profit,
    ...{ cost: [cost], what: isFor ? ['what', 'buy'] : ['what'] },
    ...{ which: ['which', ...listed], earn: [made], asked: [asked], is },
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
  const isOfGoods = new RegExp(
    `many(?! (${things}))|size|colour|price|charge|apiece|missing|title|^(?!.*worth|.*left.*left).*left`,
  );
  const isOfThem =
    isOfGoods.test(text) && !parts.some(({ found }) => found?.product) && (!earlier || (spoken.product ?? spoken.of));
  const isWithin = Boolean(isOn('it', 'asked') || owed || (isOn('phone') && !isNamed) || isOfThem || isOfList);
  const isHalf = isCompared ? !isPair && own.length < 2 : isOpen && isOn('together') && !own.length;
  const leans = isWithin || isOn('he', 'there') || (isOpen && goesOn.test(question)) || isHalf;
  const isOfSales = (sense: string) => /^(how|sell|sale|earn)$/.test(sense);
  const isElse =
    !isOpen &&
    !(earlier?.senses.some(isOfSales) && senses.some(isOfSales)) &&
    senses.some((sense) => isAct(sense) && !earlier?.senses.includes(sense));
  // Several came first, so that none is "it".
  const isTie = (earlier?.first || /first one/i.test(question)) && !Object.keys(earlier?.first ?? {}).length;
  const wasRanked = /most|least|latest|earliest/.test(`${earlier?.senses}`);
  // "On what mostly?" "Was it more than in November?" That is the sum; after "what sold best?" it may be either.
  const isOfSum = wasRanked && isCompared && own[0] && isOn('it');
  // It can’t be told what is meant.
  const isNothing =
    (isOfSum && !earlier?.before) ||
    (isOn('it') && isOn('owe') && earlier?.periods[0]) ||
    (isTie && (isOn('it', 'he') || (isOfGoods.test(text) && !isRanked && !isOf('product')))) ||
    // "What sold best there?"
    (isOn('there') && spoken.store?.length !== 1 && !isOf('store')) ||
    // "Have we paid the rent?" When?
    (isOn('pay', 'collect') &&
      (isOn('have') || isOf('purpose')) &&
      !isOn('much', 'what', 'when', 'latest') &&
      !own.length) ||
    // "When did we order it?" Only what is open?
    (isOn('it') && !isOpen && /\b(open|pending|coming|late|missing)\b/.test(`${earlier?.senses}`)) ||
    // "Which was best?" Of the goods, or of the weeks that were spoken of?
    (/^which (most|least)$/.test(text) && earlier && !earlier.by && !earlier.only.product) ||
    // Of one sale there is nothing on another day.
    (leans && (isOpen || isWithin) && spoken.of && own.length) ||
    // "So what is left?" may be about money.
    (told && /^(what|much|many) left$/.test(text) && !isOfThem && !parts.some(({ found }) => found?.product)) ||
    (isOn('it') &&
      isElse &&
      !/day|week|month/.test(`${earlier?.by}`) &&
      Object.keys(spoken).every((facet) => facet === 'store'));
  const isBare = isOpen && !isPair && !(isRanked && new RegExp(`${nouns}|title`).test(text));
  const isLost = earlier === null && (leans || isBare);
  // "Why?" and "Is it enough?" change nothing of what is spoken of.
  const stays = !own.length && parts.every(({ sense, found }) => sense && !found && (isHere || sense === 'unknown'));
  const past = told && stays ? { ...told, isPast: true as const } : null;
  const isNext = isOn('next') && !isNamed && senses.every((one) => /next|name/.test(one) || kindOf(one) >= 0);
  if (earlier && ranked && isNext && !own.length)
    return { about: { ...ranked, isPast: undefined, skip: (ranked.skip ?? 0) + 1 }, unclear, leans, past };
  if (unclear.length || !said.length || isNothing || isLost) return { about: null, unclear, leans, past };

  const name = peopleIn(data, scope).seller.get(scope.standing.membership.user) ?? '';
  const self = isOn('i') && !scope.standing.isLeader && { seller: [{ label: name, keys: [name] }] };
  const place = isOn('there') && { store: spoken.store };
  const isEver = /\b(has|have)\b.*\b(altogether|overall|ever|in (all|total))\b/i.test(question);
  const alone: Wording = { parts, senses, periods: own, known: { ...place, ...self }, talk: isEver ? undefined : talk };
  const tries: Wording[] = [];
  if (earlier) {
    const isThan = parts.some(({ link, period }) => period && link === 'than');
    const other = isHalf && !isThan ? earlier.before : undefined;
    // After "which was the best day?" that day is meant.
    const best = wasRanked && !isRanked && /day|week|month/.test(`${earlier.by}`) && earlier.days;
    // "How much of it was in Main?" is about the first one of two that were compared.
    const isOfBoth = isCompared || (isOpen && !(isOn('much') && earlier.senses.includes('compare')));
    const before = best ? [best] : isOfBoth ? earlier.periods : earlier.periods.slice(0, 1);
    const isOver = ({ first, last }: Period) => !isOpen && own.some((one) => one.first <= last && first <= one.last);
    const last = unique(
      [...own, ...before.filter((one) => !isOver(one)), ...(other?.periods ?? [])],
      ({ words }) => words,
    );
    const isRest = isOpen && !isPair && (leans || isBare);
    const isOfFirst =
      (!isOfSum && /\b(it|there|they|(?<!of )them)\b/i.test(question)) ||
      (!isRanked && !isOfList && (isWithin || spoken.of || (isOpen && /who|what|which|when/.test(text))));
    const taken = isRest || isWithin || other ? both(isOfFirst ? spoken : earlier.only, other?.only) : {};
    const whole = {
      ...alone,
      periods: own[0] && (!isCompared || isOn('who')) ? own : last,
      known: { ...taken, ...place, ...self },
      talk: talk && { ...talk, only: {} },
    };
    if (!isRest && leans) tries.push(isWithin || isHalf ? whole : alone);
    if (isRest || isOn('it', 'he')) tries.push({ ...whole, isRest: true, senses: joined(senses, earlier, isThan) });
  }
  if (!leans || !earlier) {
    // "Red shoes?", "Annex yesterday?", "Rent last month?"
    const isPlain =
      (!/what|which|who|when|many/.test(text) || isOn('together')) && (own[0] || senses.some((one) => kindOf(one) < 2));
    const isPrice = !own[0] && /^(much title|title much)$/.test(text) && /how much/i.test(question);
    const verbs = [...(isPrice ? ['price'] : []), ...(own[0] || isRanked ? [] : ['have']), 'sell', 'spend'];
    tries.push(alone);
    if (isOpen && (isRanked || isPlain) && !(earlier && isBare))
      tries.push(...verbs.map((verb) => ({ ...alone, senses: [...senses, verb] })));
  }
  for (const wording of tries)
    for (const topic of topics) {
      const about = readAs(data, scope, topic, wording);
      const before = wording.isRest && earlier ? { only: earlier.only, periods: earlier.periods } : undefined;
      // "How much in cash?" after "who sold the most?" may be about all, and a name turns no expenses into sales.
      const isOther = before && topic.name !== earlier?.topic;
      const isUnsure = isOther && (((wasRanked || earlier?.by) && !isRanked) || senses.every((one) => one === 'name'));
      // "Who owes the most?" may be about the one store that was spoken of, or about all.
      const isFull = wording === alone && !parts.some(({ found }) => found) && !isOn('there', 'together', 'everywhere');
      const isLeft = ([one, named]: [string, Named[]]) =>
        !(named[1] || about?.only[one as Facet] || about?.by === one || senses.includes(one)) &&
        `store ${topic.facets}`.includes(one);
      const either = facetsOf(Object.fromEntries(Object.entries((isFull && told?.only) || {}).filter(isLeft)));
      if (about)
        return {
          about: isUnsure ? null : { ...about, before, either },
          unclear,
          leans: wording !== alone && !own[0] && !(isCompared && isOpen) && !parts.some(({ found }) => found),
        };
    }
  return { about: null, unclear, leans, past };
}
