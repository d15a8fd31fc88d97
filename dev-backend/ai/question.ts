import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { frameOf, isRank, isWay } from './lines';
import { type Facet, facets, type Only, peopleIn } from './names';
import { goesOn, type Part, partsOf, withoutRemarks } from './parts';
import { type About, readAs, type Wording } from './reading';
import { topics } from './topics';

/** What a pronoun may stand for. */
const pronouns: Record<string, readonly Facet[]> = {
  it: ['product', 'purpose', 'of'],
  they: ['product', 'customer', 'seller', 'purpose', 'store'],
  first: ['product', 'customer', 'seller', 'supplier', 'purpose'],
  he: ['customer', 'seller', 'supplier'],
  there: ['store'],
  both: facets,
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

/** Which days were told to be the best or the worst ones. */
const bestDaysOf = (told?: About | null) =>
  /^(day|week|month)$/.test(told?.by ?? '') && told?.senses.some(isRank) && told.days?.words !== told.periods[0]?.words
    ? told.days
    : null;

/** Those that were spoken of side by side, or one after the other. */
const pairsIn = ({ only, both }: About): Only => ({
  ...Object.fromEntries(Object.entries(only).filter(([, all]) => all[1])),
  ...both,
});

interface Understood {
  about?: About;
  /** Words that nothing is known of. */
  unclear: string[];
  /** It goes on with something, and nobody can tell with what. */
  leans: boolean;
  /** What a question without an answer was about. */
  past?: About;
}

/** Reads a question by itself, or as one that goes on with what was told last. */
export function understand(data: Data, scope: ReportScope, question: string, told?: About | null): Understood {
  const namesOf = (text: string) =>
    partsOf(data, scope, text)
      .flatMap((part) => (part.found ? part.text : []))
      .join(' ');
  const all = partsOf(data, scope, withoutRemarks(question, namesOf), told);
  const isCompared = all.some(({ sense }) => sense === 'compare');
  // "Musa, has he paid?"
  const isNamedBefore = ({ sense }: Part, at: number) =>
    !isCompared && pronouns[sense]?.some((facet) => all.slice(0, at).some(({ found }) => found?.[facet]));
  const said = all.filter((part, at) => !isNamedBefore(part, at));
  // A pronoun is a name that was told last.
  const parts = said.map((part) => {
    // "How much was that?" may be about a day or a sale.
    const period = part.sense === 'it' && bestDaysOf(told);
    if (period) return { ...part, sense: 'days', period };
    const isTop = (part.sense === 'first' && !told?.only.of) || (told?.isSeveral && /^(it|he)$/.test(part.sense));
    const own = part.sense === 'both' ? told?.both : isTop ? told?.top : null;
    const found = own ?? lastOf(told, pronouns[part.sense] ?? []) ?? {};
    if (Object.keys(found)[0]) return { ...part, sense: 'told', found };
    return part.sense === 'it' && told?.bought ? { ...part, sense: 'told', found: { of: told.bought } } : part;
  });
  const isPointing = said.some(({ sense }) => sense in pronouns);
  const lost = parts.filter(({ sense }) => sense in pronouns);
  const named = parts.flatMap(({ found }) => found ?? []);
  const periods = parts.flatMap(({ period }) => period ?? []);
  const unclear = said.filter(({ sense }) => !sense || sense === 'unknown').map(({ text }) => text);
  const isSaid = ({ sense, found, period }: Part) =>
    !(found ?? period) &&
    !(sense in pronouns) &&
    sense !== 'i' &&
    !(sense === 'store' && named.some((one) => one.store));
  const frame = frameOf(parts.flatMap((part) => (isSaid(part) || part.sense === 'title' ? part.sense : [])));

  // Days and names that weren't understood may be others than before, and what was asked for may be meant next.
  const isOfAnswer = !named[0] && said.some(({ sense }) => /^(which|those|who|what)$/.test(sense));
  const isKnown =
    !named[1] &&
    lost.every(({ sense }) => sense === 'it') &&
    !isOfAnswer &&
    !isCompared &&
    (periods[0] || (told !== null && said.every(({ sense }) => sense)));
  const context = named[0] ? { only: named[0] } : { only: told?.only ?? {}, first: told?.first };
  const past = {
    ...{ topic: '', measure: 0, senses: [], days: told?.days, spoken: periods[0] ?? told?.spoken, ...context },
    periods: periods[0] ? periods : (told?.periods ?? []),
  };
  const nothing = { unclear, leans: isPointing || goesOn.test(question), past: isKnown ? past : undefined };
  const isTie = lost.some(({ sense }) => sense === 'first' || !lastOf(told, pronouns[sense] ?? []));
  if (unclear[0] || isTie || !frame || !parts[0]) return nothing;

  const { senses } = frame;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  // "What was it spent on?"
  const isSame = (sense: string) => lost.length > 0 && (told?.senses.includes(sense) || /cost|ours/.test(sense));
  const isRest = senses.every((sense) => isWay(sense) || isSame(sense));

  const isSelf = said.some(({ sense }) => sense === 'i') && !scope.standing.isLeader;
  const self = isSelf && peopleIn(data, scope).seller.get(scope.standing.membership.user);
  const known: Only = self ? { seller: [{ label: self, keys: [self] }] } : {};
  const whole: Wording = { parts, periods, known, isPointing, ...frame };
  const tries: Wording[] = [];
  // "Which sells best?" is one of those that were spoken of.
  const isOfThose = told && (has('those') || (has('who') && isCompared && told.both?.store)) && named.length < 2;
  if (isOfThose) tries.push({ ...whole, ...amongOf(told, isCompared) });
  else if (!lost[0]) {
    // "When did she last come?" "What did she buy?"
    const isOfThat = /^((what|when|much) )?(buy|spend|pay)$/.test(senses.join(' ')) && !periods[0];
    const bought = isOfThat && told?.bought && { of: told.bought };
    // "Who bought the last one?" "How much profit?"
    const kind = (/\bones?\b/i.test(question) || (has('profit') && !periods[0])) && lastOf(told, ['product']);
    tries.push({
      ...whole,
      known: { ...known, ...kind, ...bought, ...(has('who') && isCompared && told && pairsIn(told)) },
    });
    // "How many are left?" "Got a phone number?"
    if (!isRest && !named.some(({ product }) => product))
      tries.push({ ...whole, known: { ...known, ...lastOf(told, has('phone') ? ['customer'] : ['product']) } });
    // "Annex yesterday?"
    const isBrief = periods[0] || (!has('is') && (frame.by ? senses.some(isRank) : senses[0] && named[0]));
    if (told === undefined && isRest && isBrief && !has('customer', 'people', 'product') && !goesOn.test(question))
      tries.push(...['sell', 'spend'].map((verb) => ({ ...whole, senses: [...senses, verb] })));
  }
  const rest = told && isRest && restOf(told, whole);
  const isFirst = (goesOn.test(question) && !isPointing) || (told?.first && !periods[0]);
  if (rest) tries.splice(isFirst ? 0 : tries.length, 0, rest);
  for (const one of tries)
    for (const topic of topics) {
      const isOther = one.isRest || (isOfThose && !told.only.product && one.by !== 'store');
      const about = (!isOther || topic.name === told?.topic) && readAs(data, scope, topic, one, told);
      if (about) return { ...nothing, about };
    }
  return nothing;
}

/** "Which of them?" is about those who were spoken of one after the other, or about what was listed. */
function amongOf(told: About, isCompared: boolean): Pick<Wording, 'by' | 'known'> {
  const pairs = isCompared ? pairsIn(told) : {};
  return { by: Object.keys(pairs)[0] ?? told.by ?? 'product', known: { ...told.only, ...pairs } };
}

/** "And last month?", "who?", "which was the best?": what is new takes the place of its like. */
function restOf(told: About, whole: Wording): Wording | null {
  const { senses, by, periods, parts } = whole;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const isNamed = parts.some(({ found }) => found);
  const isRanked = senses.some(isRank);
  const wasRanked = told.senses.some(isRank);
  const isAmong = has('those') || (has('who') && has('compare'));
  if (
    // "Was it more than in October?" may be about all, or about the first one.
    (wasRanked && (has('compare') || (told.isSeveral && senses[0] && !isNamed && !isRanked))) ||
    // It may be the price.
    (`${senses}` === 'much' && told.topic === 'stock' && !isNamed) ||
    (`${senses}` === 'is' && parts.some(({ sense, found }) => sense === 'told' && found?.product)) ||
    // So may "and today?" after "how much did she sell?"
    (told.isOfFirst && !senses[0] && !isNamed) ||
    // "And colour?" "Is it here?"
    (!periods[0] &&
      !parts.some(({ found, sense }) => found && sense !== 'told') &&
      senses.every((one) => /^(size|colour|store|product|people|customer)$/.test(one)))
  )
    return null;
  const isOfFirst = wasRanked && senses.length > 0 && !isRanked;
  // "Which day was the best?" "How much?"
  const days = isOfFirst && !periods[0] && /hour|day|week|month/.test(told.by ?? '') ? bestDaysOf(told) : undefined;
  if (days === null) return null;
  const pairs = pairsIn(told);
  const isOfAll = has('together') && !whole.isPointing && !isNamed && (has('people') || !Object.keys(pairs)[0]);
  // "How many sales?" "Which was the biggest?"
  const verbs = told.senses.map((one) => (has('most') ? one.replace(/^#(?=sale|return|order|bill)/, '') : one));
  const isCounted = !/much|many|money|#|is|who/.test(`${senses}`);
  const isKept = (sense: string) => !isWay(sense) || (isCounted && /^(#.*|many)$/.test(sense));
  return {
    ...whole,
    ...{ isRest: true, isOfFirst },
    senses: senses[0] ? [...verbs.filter(isKept), ...senses] : told.senses,
    by: senses[0] ? (by ?? (isRanked ? told.by : undefined)) : told.by,
    periods:
      has('compare') && !isAmong
        ? [...periods, ...told.periods]
        : periods[0]
          ? periods
          : days
            ? [days]
            : told.periods.slice(0, by ? 1 : 2),
    known: isOfAll ? {} : { ...told.only, ...(isOfFirst && told.first), ...(has('together') && pairs) },
    ...(isAmong && amongOf(told, has('compare'))),
  };
}
