import dayjs from 'dayjs';
import type { Data } from '../core/data';
import type { ReportScope } from '../insights/scope';
import { type Frame, fits } from './lines';
import { type Facet, facets, isOfGoods, isPerson, type Named, type Only } from './names';
import type { Part } from './parts';
import { coming, counterpart, lastDays, type Period, todayIn } from './period';
import type { Group, Topic } from './topics';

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
  /** The days that were spoken of last: what is on the shelves has none. */
  spoken?: Period;
  only: Only;
  /** "That day." */
  days?: Period;
  /** Who or what came first in the answer. */
  first?: Only;
  /** What a list began with: "How many of the first one are left?" */
  top?: Only;
  /** It asks for the best ones, not for one: "they" are several. */
  isSeveral?: boolean;
  /** It is about the first one of a ranking. */
  isOfFirst?: boolean;
  /** The sales for which a customer owes, or the last one. */
  bought?: Named[];
  /** Those that were spoken of one after the other: "Who sold more?" */
  both?: Only;
  /** It may mean any of these people. */
  whom?: Named[];
  /** What was spoken of before, where it may be about that, or about all. */
  either?: Only;
  /** What it took over from the question before: the answer begins with it. */
  taken?: { only: Only; days?: Period };
}

/** What a question says, with what it takes up from the one before. */
export interface Wording extends Frame {
  parts: readonly Part[];
  periods: readonly Period[];
  known: Only;
  /** It has a pronoun. */
  isPointing?: boolean;
  /** It says only what is new. */
  isRest?: boolean;
  isOfFirst?: boolean;
}

/** What a person is in a sentence: somebody who sells, who buys, or either. */
function rolesOf({ link }: Part, has: (...some: string[]) => boolean): Facet[] {
  if (link === 'from' && has('buy')) return ['seller'];
  if (has('buy', 'pay', 'owe', 'spend') || (link === 'to' && !has('compare'))) return ['customer'];
  return has('sell', 'earn', 'collect') ? ['seller'] : ['seller', 'customer'];
}

/** What a topic makes of a question; nothing, where no line of it reads like that, or the books can't tell. */
export function readAs(
  data: Data,
  scope: ReportScope,
  topic: Topic,
  wording: Wording,
  told?: About | null,
): About | null {
  const { parts, senses, known, isRest, isPointing } = wording;
  const has = (...some: string[]) => some.some((sense) => senses.includes(sense));
  const possible = `store ${topic.facets}`.split(' ');
  const everywhere = scope.standing.stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));
  const places = parts.flatMap(({ found }) => found?.store ?? known.store ?? []).flatMap(({ keys }) => keys);

  const own: Only = has('everywhere') ? { store: everywhere } : {};
  let whom: Named[] | undefined;
  for (const part of parts) {
    if (part.sense === 'told') {
      for (const facet of facets) if (part.found?.[facet]) own[facet] = [...(own[facet] ?? []), ...part.found[facet]];
    } else if (part.found) {
      // "Bags" are goods before they are "Paper bags" that were paid for.
      const found: Only = { ...part.found, ...(part.found.product && { purpose: undefined }) };
      const roles = facets.filter((one) => found[one] && possible.includes(one));
      const facet = roles.find((one) => !isPerson(one)) ?? rolesOf(part, has).find((one) => roles.includes(one));
      // Two of a kind are joined by a word: "shoes and bags".
      if (!facet || (own[facet] && !/^(and|or|on|the|than|as|vs|versus|against|beat|with|to)$/.test(part.link)))
        return null;
      const all = found[facet] ?? [];
      const isHere = ({ store }: Named) =>
        !store || has('everywhere') || (places[0] ? places : scope.stores).includes(store);
      const meant = all.some(isHere) ? all.filter(isHere) : all;
      if (meant[1]) whom = meant;
      // "More than cash?" compares it with what was spoken of.
      own[facet] = [...(own[facet] ?? (part.link === 'than' ? known[facet] : null) ?? []), ...meant];
    }
  }

  const isBuying = has('buy', 'pay', 'owe', 'spend') || !possible.includes('seller');
  const pair = facets.find((facet) => own[facet]?.[1]);
  const isRanked = has('most', 'least', 'not');
  const who = pair === 'store' ? pair : (topic.who ?? (isBuying ? 'customer' : 'seller'));
  const group = wording.by === 'people' || (has('who') && !wording.by) ? who : (wording.by as Group | undefined);
  const isWhen = has('when') && !has('latest', 'earliest') && topic.days !== 'now';
  const by =
    group ??
    ((has('which', 'those') || isRanked) && pair ? pair : undefined) ??
    (isWhen ? 'day' : isRanked ? (topic.parts ?? 'of') : undefined);
  if (by === 'store') own.store ??= everywhere;

  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isKept = ([facet, all]: [string, Named[]]) =>
    own.product ? !isOfGoods(facet) : facet !== by || facet === 'product' || all[1];
  const only: Only = { ...Object.fromEntries(Object.entries(known).filter(isKept)), ...own };
  if (!Object.keys(only).every((facet) => possible.includes(facet))) return null;

  // What sells best is a matter of units, who sells the most one of money.
  const isOfUnits = (isRanked || has('compare')) && !has('much', 'money', 'earn');
  const said = [
    ...senses,
    ...Object.keys(only).map((facet) => `@${facet}`),
    ...(isOfUnits && (by === 'category' || isOfGoods(by ?? '')) ? ['goods'] : []),
    ...(wording.periods[0] ? ['@days'] : []),
  ];
  const measure = topic.measures.findIndex(({ asks }) => asks?.split(' / ').some((line) => fits(line, said)));
  if (measure < 0) return null;

  // Whoever names no days where there have to be some goes on talking of the same ones.
  const today = todayIn(scope);
  const [isNow, isAhead, isSum] = [/now/, /ahead/, /growing|today/].map((days) => days.test(topic.days ?? ''));
  const named = parts.flatMap(({ period }) => period ?? []);
  const lacksDays = isSum && !wording.periods[0] && !has('latest', 'earliest', 'pending', isPointing ? 'together' : '');
  const taken = (lacksDays && !only.of && told?.spoken) || undefined;
  const spoken = has('now') && isSum ? [lastDays(today, 30)] : taken ? [taken] : wording.periods;
  const periods = isNow ? [] : spoken.map((one) => (isAhead ? coming(one, today) : one));
  const several = Object.values(only).some((choices) => choices[1]);
  const isTime = /hour|day|week|month/.test(by ?? '');
  const isSplit = by || several || periods[1];
  const isLater = parts.some(
    ({ link, period }) => period && /^(than|to|on|with|vs|versus|against|pass|beat)$/.test(link),
  );
  const other = !isSplit && has('compare') && named[0] && periods[0] && counterpart(periods[0], today, isLater);
  if (other) periods.push(other);
  const now = today.format('YYYY-MM-DD');
  const isSeveral = parts.some(
    ({ sense, text }) =>
      /^(most|least|customer|product|seller|supplier|category)$/.test(sense) && /\d|(?<!sale|s)s$/.test(text),
  );
  const isOpen = [
    (has('most') && has('least')) || (has('average') && has('compare') && !isSplit),
    has('each') && (isRanked || (!by && has('spend'))),
    // Nobody knows who or which days there are beside those with sales.
    has('not') && !/^(customer|product|category|size|colour)$/.test(by ?? ''),
    // After a question without an answer, "worth?" may be meant of anything.
    told === null && parts.length < 3 && !named[0] && !parts.some(({ found }) => found),
    // An order is no sale.
    only.of && (topic.name === 'orders') !== /^PO-/.test(only.of[0]?.label ?? ''),
    isSeveral && has('latest', 'earliest'),
    // After November, "when was the last time?" may be one of December.
    isRest && !named[0] && periods[0] && (has('earliest') || (has('latest') && periods[0].last < now)),
    // Each size has a price of its own: none is that of a shop, and they make no sum.
    /lowest/.test(topic.measures[measure]?.say ?? '') && (by === 'store' || by === 'category' || has('together')),
    has('average') && topic.measures[measure]?.noun === 'sale' && !isTime,
    periods.some(({ first, last }) => (isAhead ? last < now : first > now)),
    isNow && (named.some(({ first }) => first !== now) || has('latest', 'earliest', 'when')),
    periods[2] || (several && !topic.facets) || (periods[1] && (by || several || periods[0]?.unit !== periods[1].unit)),
    named[1] && !has('compare') && !parts.some(({ link, period }) => period && /^(and|or)$/.test(link)),
    // After a question without an answer, nobody can tell which days are meant.
    (lacksDays || has('those')) && told === null,
    has('now') && !isRanked && isSum,
    // One day is no best one, and neither is one month.
    isTime && by !== 'hour' && isRanked && periods[0] && dayjs(periods[0].first).isSame(periods[0].last, by as 'day'),
    isTime && has('latest', 'earliest', 'compare'),
    by && !isTime && ![...possible, 'of', 'category', topic.who].includes(by),
    /size|colour/.test(by ?? '') && !only.product,
    has('change', 'average') && by && !(has('average') && isTime),
    has('customer', 'people') && !possible.includes('customer'),
    has('product') && !possible.includes('product'),
    has('those') && !isRanked && !(has('compare') && only[by as Facet]?.[1]),
    // After some days, "which was the best?" is none of the goods.
    has('those') && isRest && !told?.by && !several && !told?.senses.includes('what'),
    has('compare') && ((!isSplit && !other) || (has('what') && periods[1])),
    // "Did I sell more than Samuel?"
    has('compare') &&
      !several &&
      parts.some(({ link, found }) => found && /^(than|to|with|vs|versus|against)$/.test(link)),
    // "Do they mostly pay by card?" asks about the other ways, too.
    isRanked && by === 'method' && own.method?.length === 1,
    // "What does our best customer buy?" "When is Samuel best?"
    has('what') && has('buy') && by === 'customer',
    isRanked && only.seller && !has('what', 'which', 'those', 'who', 'by'),
    // "How much of it was for shoes?" may be about one sale, or all.
    only.of && (only.purpose || own.product),
  ];
  if (isOpen.some(Boolean)) return null;
  periods.sort((a, b) => b.last.localeCompare(a.last) || b.first.localeCompare(a.first));

  // Whoever names neither days nor a place goes on talking of the same place. With other days it may be all.
  const isFull = !isRest && !only.of && !has('together', 'everywhere');
  const isBare = isFull && !isPointing && !parts.some(({ found }) => found);
  const isAlike = topic.name === told?.topic;
  const isThen = parts.some(({ text, period }) => period && /\b(then|that|same)\b/.test(text));
  const place = isFull && by !== 'store' && !only.store && told?.only.store?.length === 1 && told.only.store;
  const isThere = place && (taken || isPointing || (isAlike && isBare)) && (!named[0] || isThen);
  if (isThere) only.store = place;
  const isLeft = ([facet, all]: [string, Named[]]) =>
    !only[facet as Facet] &&
    !all[1] &&
    facet !== by &&
    possible.includes(facet) &&
    (isAlike || !told?.topic || facet === 'store');
  const left = isBare && told ? Object.entries(told.only).filter(isLeft) : [];

  const before: Only = isRest ? { ...told?.only, ...told?.both } : {};
  const both = Object.entries(own).flatMap(([facet, all]) => {
    const last = before[facet as Facet];
    return last ? [[facet, [...last.filter(({ label }) => !all.some((one) => one.label === label)), ...all]]] : [];
  });
  return {
    ...{ topic: topic.name, measure, senses, by, periods, only, whom, both: Object.fromEntries(both) },
    ...{ isOfFirst: wording.isOfFirst, isSeveral: isRanked && isSeveral, either: left[0] && Object.fromEntries(left) },
    spoken: periods[0] ?? (has('together') ? undefined : told?.spoken),
    taken: (taken && !isRest) || isThere ? { only: isThere ? { store: place } : {}, days: taken } : undefined,
  };
}
