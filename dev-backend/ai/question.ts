import { isDeepStrictEqual } from 'node:util';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import type { StoreRow } from '../stores/rows';
import { productIn, sellerIn, storeIn } from './names';
import { before, type Period, readPeriod, recently } from './period';
import { aProduct, aSeller, type Topic, topics } from './topics';

/** What an answer was about, which a question like "and last month?" takes up again. */
export interface About {
  topic: string;
  period: Period;
  /** One that was picked out of all stores. */
  store?: number;
  /** The product or the person that was named. */
  subject?: number;
}

/** Words that ask for nothing by themselves. */
const fillers =
  /\b(and|what|how|about|for|in|on|the|of|only|then|please|much|many|did|i|we|was|it|is|that|so|ok|okay)\b|\W/g;

/**
 * What no answer tells. Whoever asks for this morning would take the sales of a month for an answer, and whoever wants a
 * sale recorded would believe that it was.
 */
const untold = new RegExp(
  `\\b(${[
    'add|record|delete|remove|change',
    'cash expenses?|(expenses?|spen[dt])\\b.*\\b(cash|transfers?|cards?)',
    'who|pending|not approved|worst|least|slow\\w*',
    "(not|\\w+n['’]?t) (sell|sold|mov)\\w*",
    'will|next|tomorrow|(?<!good )(morning|afternoon|evening)|night|weekend|hour\\w*|what time',
    'ago|since|until|from .* to|between|20\\d\\d|\\d+\\/\\d+',
  ].join('|')})\\b`,
);

export const topicNamed = (name: string | undefined): Topic | undefined =>
  [...topics, aProduct, aSeller].find((topic) => topic.name === name);

/** What somebody asks for: by itself, or as far as it goes on with what was said before. */
export function understand(
  data: Data,
  scope: ReportScope,
  question: string,
  earlier: About | null,
): { about: About | null; elsewhere?: StoreRow } {
  const today = dayIn(scope.organization.timezone, scope.now);
  const { period: named, rest: text } = readPeriod(question, today);
  const goesBack = !named && /\bbefore\b/.test(text);
  const period = goesBack && earlier ? before(earlier.period) : named;

  const asked = topics.find((topic) => topic.asked.test(text));
  const place = asked?.needs === 'comparisons' ? undefined : storeIn(data, scope, text);
  if (place && !scope.stores.includes(place.id)) return { about: null, elsewhere: place };
  const store = scope.store === null ? place?.id : undefined;

  const [product, seller] = [productIn(data, scope, text), sellerIn(data, scope, text)];
  if (asked?.ofDays && untold.test(text)) return { about: null };
  const topic = product ? aProduct : seller ? aSeller : asked;
  if (topic) {
    // "And the expenses?" means those of the same days and the same store.
    const same = /^(and|what about|how about)\b/i.test(question) ? earlier : null;
    return {
      about: {
        topic: topic.name,
        period: period ?? same?.period ?? recently(today),
        store: store ?? same?.store,
        subject: product?.id ?? seller?.id,
      },
    };
  }
  const rest = place ? text.replace(place.name.toLowerCase(), ' ') : text;
  const isMore = earlier && (period || place) && (goesBack || !rest.replace(fillers, ''));
  return {
    about: isMore ? { ...earlier, period: period ?? earlier.period, store: store ?? earlier.store } : null,
  };
}

/** "What did I sell and spend last month?" asks two things: each by itself, where every part of it can be understood. */
export function understandEach(data: Data, scope: ReportScope, question: string): About[] {
  const today = dayIn(scope.organization.timezone, scope.now);
  const parts = question.split(/\?\s+|(?<!\b(?:between|compare)\b.*)\band\b/i).filter((part) => part.trim());
  const abouts: About[] = [];
  for (const part of parts) {
    const last = abouts.at(-1);
    const { about } = understand(data, scope, last ? `and ${part}` : part, last ?? null);
    if (!about) return [];
    // The days may be named at the end, for all of it.
    const period = (!last && !readPeriod(part, today).period && readPeriod(question, today).period) || about.period;
    abouts.push({ ...about, period });
  }
  return abouts.filter((one, index) => abouts.findIndex((other) => isDeepStrictEqual(one, other)) === index);
}
