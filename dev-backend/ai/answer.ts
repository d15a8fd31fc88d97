import { grants, storesOf } from '../core/access';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { type ReportScope, scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { tellFigures } from './figures';
import { always, recently } from './period';
import { type About, understand } from './question';
import { examples, groupOf, Said, topics } from './topics';
import { type Answer, answerToOther, bold, offer, plain } from './wording';
import { phraseAt, wordsOf } from './words';

export interface Reply {
  answer: Answer;
  about: About | null;
}

const topicNamed = (name: string) => topics.find((topic) => topic.name === name);

/** What can be asked here. */
const examplesFor = ({ sees, store }: ReportScope): string[] =>
  examples
    .flatMap(([needs, question]) => (sees[needs] && (needs !== 'comparisons' || store === null) ? question : []))
    .slice(0, 6);

const offerHere = (sentence: string, scope: ReportScope): Reply => ({
  answer: offer(sentence, examplesFor(scope)),
  about: null,
});

/** What somebody taught the assistant belongs to a question that speaks of all of it. */
function isAbout(statement: string, { senses }: About): boolean {
  const own = wordsOf(statement).flatMap((word) => phraseAt([word])?.senses ?? []);
  const told = own.filter((sense) => sense !== 'filler');
  return told.length > 0 && told.every((sense) => senses.includes(sense));
}

/** The stores that a question names, else those that the conversation is about. */
function placeOf(asked: ReportScope, { only }: About): ReportScope {
  const stores = only.store?.flatMap(({ keys }) => keys.map(Number));
  if (!stores) return asked;
  const one = stores.length === 1 ? stores[0] : null;
  return { ...scopeOf(asked, { store_id: one }), stores };
}

/** What a customer bought, or one of the staff sold, is a figure of its own. */
function maySee({ sees, standing, stores }: ReportScope, about: About): boolean {
  const topic = topicNamed(about.topic);
  if (!topic) return false;
  const group = groupOf(new Said(about.senses), topic);
  const isAbout = (facet: string) => facet === group || facet in about.only;
  return (
    sees[topic.needs] &&
    (!topic.right || grants(standing, topic.right)) &&
    (!isAbout('seller') || sees.employee_metrics) &&
    (!about.only.customer || grants(standing, 'customer.view')) &&
    (!isAbout('customer') || sees.customer_metrics || topic.name === 'debts') &&
    (stores.length < 2 || !isAbout('store') || sees.comparisons)
  );
}

function answerAbout(data: Data, asked: ReportScope, about: About): Reply {
  const elsewhere = about.only.store?.find(
    ({ keys }) => !keys.some((key) => asked.standing.stores.includes(Number(key))),
  );
  if (elsewhere)
    return offerHere(`You don’t work in ${plain(elsewhere.label)}, so I can’t tell you its figures.`, asked);
  const scope = placeOf(asked, about);
  const topic = topicNamed(about.topic);
  const period = about.periods[0] ?? always(dayIn(scope.organization.timezone, scope.now), 'so far');
  // An answer names the stores that it is about, where there are several.
  const place = data.stores.get(scope.store)?.name ?? 'all your stores';
  const isOnly = storesOf(data, scope.organization.id).length < 2;
  const store = about.only.store ?? (isOnly ? undefined : [{ label: place, keys: scope.stores }]);
  const answer =
    topic &&
    maySee(scope, about) &&
    (topic.answer?.({ data, scope: { ...scope, ...period }, period, place }) ??
      tellFigures({ data, scope, topic, about: { ...about, only: { ...about.only, store } } }));
  if (!answer) return offerHere('Your role does not show you these figures, so I can’t tell you them.', asked);
  const taught = data.aiMemoryFacts
    .where('organization', scope.organization.id)
    .filter(({ active, source, statement }) => active && source === 'user' && isAbout(statement, about))
    .map(({ statement }) => `You told me: “${plain(statement)}”`);
  return { answer: { ...answer, content: [answer.content, ...taught].join('\n\n') }, about };
}

/** For what needs attention: which figures tell more, and what to do. */
const ways: Record<string, { topic?: string; next?: string }> = {
  low_stock: { topic: 'restocking' },
  expired_stock: { next: 'Take these goods off the shelf, and write them off on the product’s page.' },
  expiring_stock: { next: 'Put them in front or lower their price, so that they are sold in time.' },
  loss: { topic: 'profit', next: 'Look at what costs the most, and at goods that are sold too cheaply.' },
  falling_sales: { topic: 'sales', next: 'See whether your best sellers are on the shelf.' },
  debts_due: { topic: 'debts', next: 'Remind those who owe you the most.' },
  returns_pending: { next: 'Open the approvals and decide on each return.' },
  expenses_pending: { topic: 'expenses', next: 'Open the approvals: only what is approved counts as spent.' },
  late_orders: { next: 'Ask the supplier when the goods come.' },
  bills_due: { topic: 'expenses', next: 'Pay these bills, and record each of them as an expense.' },
};

function explain(data: Data, scope: ReportScope, code: string, title: string | undefined): Reply {
  const today = dayIn(scope.organization.timezone, scope.now);
  const found = [30, 7, 90].flatMap((days) => {
    const period = recently(today, days);
    const card = signalsOf(data, { ...scope, ...period }).find((signal) => signal.code === code);
    return card ? { card, period } : [];
  });
  // It is meant over the days for which it reads as it did on the page that showed it.
  const meant = found.find(({ card }) => card.title === title) ?? found[0];
  if (!meant) return offerHere('This needs your attention no longer.', scope);
  const { card, period } = meant;
  const { topic: name = '', next } = ways[code] ?? {};
  const about = { topic: name, senses: [], periods: [period], only: {} };
  const more = maySee(scope, about) ? answerAbout(data, scope, about) : null;
  const content = [`${bold(plain(card.title))}. ${plain(card.detail)}`, next, more?.answer.content];
  return {
    answer: { ...more?.answer, content: content.filter(Boolean).join('\n\n') },
    about: more?.about ?? null,
  };
}

/** "What did I sell and spend last month?" asks two things: each by itself, where every part of it can be understood. */
function partsOf(data: Data, scope: ReportScope, question: string): About[] | null {
  const abouts: About[] = [];
  const texts = question.split(/\?\s+|\band\b/i).filter((text) => text.trim());
  if (texts.length < 2) return null;
  for (const text of texts) {
    const { about, people } = understand(data, scope, abouts.length ? `and ${text}` : text, abouts.at(-1) ?? null);
    if (!about || people) return null;
    abouts.push(about);
  }
  // The days may be named at the end, for all of it.
  const days = abouts.at(-1)?.periods ?? [];
  const isOpen = (about: About) => !about.periods.length && topicNamed(about.topic)?.days === 'growing';
  return abouts.map((about) => (isOpen(about) ? { ...about, periods: days } : about));
}

export function answerTo(data: Data, scope: ReportScope, question: string, earlier: About | null): Reply {
  const line = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(question)?.[1]?.trim();
  const code = line('Code');
  if (code) return explain(data, scope, code, line('Title'));

  const whole = understand(data, scope, question, earlier);
  if (whole.about && !whole.people) return answerAbout(data, scope, whole.about);

  const parts = partsOf(data, scope, question);
  if (parts) {
    const replies = parts.map((about) => answerAbout(data, scope, about));
    const evidence = replies.flatMap(({ answer }) => answer.metadata?.evidence ?? []);
    const content = replies.map(({ answer }) => answer.content).join('\n\n');
    return { answer: { content, metadata: { evidence } }, about: parts.at(-1) ?? null };
  }
  if (whole.people)
    return { answer: { content: `Whom do you mean: ${whole.people.map(plain).join(', ')}?` }, about: whole.about };
  return {
    answer: answerToOther(question, whole.unclear, 'the figures of your business', examplesFor(scope)),
    about: null,
  };
}
