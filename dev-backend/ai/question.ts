import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import { registerOf } from './lines';
import { type Facet, isOfGoods, isPerson, type Key, type Named } from './names';
import { isNamed, type Part, partsOf, rolesOf } from './parts';
import { counterpart, type Period } from './period';
import { type Group, groupOf, isForm, isTime, Said, type Topic, topics, wordsFor } from './topics';

/** What an answer was about, which a question like "and last month?" takes up again. */
export interface About {
  topic: string;
  /** What the words mean that are neither names nor days. */
  senses: string[];
  periods: Period[];
  /** What it is narrowed to. */
  only: Partial<Record<Facet, Named[]>>;
}

/** What a question is about, the words in it that were not understood, and the people whom it may mean. */
interface Reading {
  about: About | null;
  unclear: string[];
  people?: string[];
}

/** Customers of the stores that are asked about. Two of one name are told apart by their numbers. */
function customersOf(data: Data, stores: readonly Key[], found: readonly Named[]): Named[] {
  return found.flatMap(({ label, keys }) => {
    const rows = keys
      .flatMap((key) => data.customers.get(Number(key)) ?? [])
      .filter((row) => stores.includes(row.store));
    const isOne = new Set(rows.map(({ store }) => store)).size === rows.length;
    if (isOne) return rows.length ? { label, keys } : [];
    return rows.map(({ id, phone }) => ({ label: `${label} (${phone || `no. ${id}`})`, keys: [id] }));
  });
}

/** What a question says, with what it takes up from the one before. */
interface Wording {
  parts: readonly Part[];
  senses: readonly string[];
  periods: readonly Period[];
  known: About['only'];
  /** What it measures was said before. */
  isRest?: boolean;
}

const allStores = (data: Data, stores: readonly number[]): Named[] =>
  stores.map((id) => ({ label: data.stores.get(id)?.name ?? '', keys: [id] }));

const isName = (sense: string) => sense === 'name' || sense === 'title';

/** What the names of a question stand for in a topic, and the words that it has no use for. */
function narrow(data: Data, scope: ReportScope, topic: Topic, { parts, known }: Wording) {
  const { standing, organization, now } = scope;
  const today = dayIn(organization.timezone, now);
  const { all: words, facets } = wordsFor(topic);
  const only: About['only'] = {};
  const unclear: string[] = [];
  let people: string[] | undefined;

  const places = parts.flatMap(({ found }) => found?.store ?? []);
  const isEverywhere = !places.length && parts.some(({ senses }) => senses.includes('everywhere'));
  if (isEverywhere) only.store = allStores(data, standing.stores);
  const stores = (places.length ? places : (only.store ?? known.store))?.flatMap(({ keys }) => keys) ?? scope.stores;

  for (const part of parts) {
    const possible = (Object.keys(part.found ?? {}) as Facet[]).filter((one) => facets.includes(one));
    // "Ngozi or Samuel" do the same.
    const isNext = /^(and|or|than)$/.test(part.link);
    const facet =
      possible.find((one) => !isPerson(one) || known[one] || (isNext && only[one])) ??
      rolesOf(part, parts).find((one) => possible.includes(one));
    const isTaken = facet ?? (!part.found && part.senses.every((sense) => words.includes(sense)));
    // How things are right now says nothing of other days. A budget is one for the whole month.
    const isOther = part.period && part.period[topic.name === 'budgets' ? 'last' : 'first'] !== today;
    if (!isTaken || (topic.days === 'now' && isOther)) unclear.push(part.text);
    if (!facet) continue;
    const named = part.found?.[facet] ?? [];
    const all = facet === 'customer' ? customersOf(data, stores, named) : named;
    // "Etim" is the one among those who were just spoken of.
    const same = all.filter(({ label }) => known[facet]?.some((one) => one.label === label));
    const meant = same.length ? same : all;
    if (meant.length > 1) people = meant.map(({ label }) => label);
    only[facet] = [...(only[facet] ?? []), ...(meant.length ? meant : named.slice(0, 1))];
  }
  return { only, unclear, people };
}

/** "The best and the worst day" and "sales and profit" are two questions, and "the best" is none yet. */
function isQuestion({ parts, senses }: Wording): boolean {
  const ends = senses.filter((sense) => sense === 'most' || sense === 'least');
  const isSecond = ({ link, senses: [sense = ''] }: Part) => link === 'and' && /^(sale|sell|spend|profit)$/.test(sense);
  return ends.length < Math.min(2, senses.length || 1) && !parts.slice(1).some(isSecond);
}

/** What an answer would pass over: words that split or compare nothing here, and more than two spans of days. */
function idleParts(
  topic: Topic,
  { parts, periods }: Wording,
  said: Said,
  group: Group | undefined,
  isCompared: boolean,
): Part[] {
  const isIdle = (sense: string) => {
    if (sense === 'each' && group === 'of') return true;
    // Which product "dropped" isn't told by who comes first.
    if (sense === 'change' && group) return true;
    if (/^(compare|each|together)$/.test(sense)) return !isCompared;
    if (sense === 'not') return !group || !registerOf(topic, group) || periods.length > 1;
    if (sense === 'when') return topic.days !== 'now' && !said.has('latest', 'earliest');
    return /^(day|week|month|category|size|colour)$/.test(sense) && sense !== group && group !== 'purpose';
  };
  // "November last year" names no two spans, and who bought "bags and shoes" may have bought both.
  const isJoined = ({ link, text }: Part) => said.has('compare') || /\b(and|or)\b/.test(`${link} ${text}`);
  // "Who bought more than last month?" compares each one with himself.
  const isOfEach =
    parts.some(({ text }) => text === 'than') &&
    ((group && said.has('who', 'which') && !isTime(group)) ||
      /^(sell|buy)$/.test(said.after('what') ?? said.after('which') ?? ''));
  return parts.filter((part) => {
    if (!said.has('average') && part.senses.some(isIdle)) return true;
    const at = part.period ? periods.indexOf(part.period) : -1;
    if (isOfEach && at === 1) return true;
    if (part.link === 'and' && group === 'customer' && isNamed(part, isOfGoods)) return true;
    return at > 1 || (at === 1 && !isJoined(part)) || (at === 0 && part.link === 'than' && periods.length < 2);
  });
}

/** What a topic makes of a question; nothing, where it isn't about that at all. */
function readAs(data: Data, scope: ReportScope, topic: Topic, wording: Wording): Reading | null {
  const { parts, senses, known } = wording;
  const said = new Said(senses);
  const group = groupOf(said, topic);
  const { cues, all: words, facets } = wordsFor(topic);
  const { only: own, unclear, people } = narrow(data, scope, topic, wording);

  // Other shoes are no longer of the same size, and "who sold the most?" is no longer about one of them.
  const isOver = (facet: string) => (own.product ? isOfGoods(facet) : facet === group);
  const only = { ...Object.fromEntries(Object.entries(known).filter(([facet]) => !isOver(facet))), ...own };
  const isIn = (facet: string) => facet in only;
  const isKnown = (sense: string) =>
    isName(sense) || words.includes(sense) || parts.some((part) => part.senses.includes(sense));
  // "Annex yesterday?", "total for November"
  const isBare =
    topic.name === 'sales' && wording.periods.length > 0 && senses.every((sense) => isName(sense) || sense === 'much');
  const isAbout =
    (isBare || cues.some((cue) => said.has(cue) || isIn(cue))) &&
    Object.keys(only).every((facet) => facets.includes(facet)) &&
    // "Blouses in M and skirts in L" are not both in both.
    Object.entries(only).filter(([facet, choices]) => isOfGoods(facet) && choices.length > 1).length < 2 &&
    senses.every(isKnown) &&
    (!group ||
      [...facets, 'of'].includes(group.replace('category', 'product')) ||
      (isTime(group) && topic.days !== 'now')) &&
    // There is an average for a sale and for a day.
    !(said.has('average') && group && group !== 'day' && group !== 'of') &&
    topic.fits?.(said, isIn) !== false;
  if (!isAbout) return null;
  if (group === 'store') only.store ??= allStores(data, scope.standing.stores);

  // What is owed or pending is so right now, whatever days were spoken of before.
  const isOfDays = wording.isRest || topic.days === 'growing' || parts.some(({ period }) => period);
  const periods = isOfDays ? [...wording.periods] : [];
  const isSplit = group || periods.length > 1 || Object.values(only).some((choices) => choices.length > 1);
  const isLater = parts.some(({ link }) => /^(than|with)$/.test(link));
  const today = dayIn(scope.organization.timezone, scope.now);
  const other = !isSplit && said.has('compare') && periods[0] && counterpart(periods[0], today, isLater);
  if (other) periods.push(other);

  const idle = idleParts(topic, { ...wording, periods }, said, group, Boolean(isSplit || other));
  unclear.push(...idle.map(({ text }) => text));
  return { about: { topic: topic.name, senses: [...senses], periods, only }, unclear, people };
}

/** "And last month?", "how much of it was cash?", "is that more than in May?", "how many are left?" */
const goingOn =
  /^\W*(and|so|ok|(what|wat|how) about)\b|\bwhich ones?\b|\b(of|is|was) (it|that|them|those)\b|\bhow many (did|do|have|are|were|left|remain|dey)\b/i;

/** What somebody asks for: by itself, or as far as it goes on with what was said before. */
export function understand(data: Data, scope: ReportScope, question: string, earlier: About | null): Reading {
  const person = earlier?.only.customer ?? earlier?.only.seller;
  const all = partsOf(data, scope, question, earlier?.periods ?? []);
  const he = all.filter(({ senses }) => senses[0] === 'he');
  const parts = all.filter((part) => !he.includes(part));
  const unknown = [
    ...parts.filter(({ senses, found, period }) => !senses.length && !found && !period),
    ...(person ? [] : he),
  ];
  if (unknown.length) return { about: null, unclear: unknown.map(({ text }) => text) };

  const own = parts.flatMap((part) => part.period ?? []);
  const senses = parts.flatMap((part) => (part.found ? (isNamed(part, isOfGoods) ? 'title' : 'name') : part.senses));
  const alone: Wording = { parts, senses, periods: own, known: {} };
  const attempts: Wording[] = he.length ? [] : [alone];
  if (earlier && parts.length) {
    const { only, periods } = earlier;
    const isMore = goingOn.test(question);
    const isAgainst = senses.includes('compare') && own.length === 1;
    const days = isAgainst ? [...own, ...periods.slice(0, 1)] : own.length ? own : periods;
    const more = { ...alone, periods: days, known: only };
    // "And the worst?", "last month?": the rest was said before.
    const isNew = !senses.every(isName);
    const rest = earlier.senses.filter((sense) => !isNew || !(isName(sense) || isForm(sense)));
    const isRest = senses.every((sense) => isName(sense) || (isForm(sense) && !/^(have|place|is)$/.test(sense)));
    if (isMore) attempts.unshift(more);
    else attempts.push(more);
    if (isRest) attempts.unshift({ ...more, isRest, senses: [...(isNew ? senses : []), ...rest] });
  }

  let unclear: string[] | undefined;
  for (const attempt of attempts.filter(isQuestion)) {
    const readings = topics.flatMap((topic) => readAs(data, scope, topic, attempt) ?? []);
    const clear = readings.find((reading) => !reading.unclear.length);
    if (clear) return clear;
    unclear ??= readings.map((reading) => reading.unclear).sort((a, b) => a.length - b.length)[0];
  }
  return { about: null, unclear: unclear ?? [] };
}
