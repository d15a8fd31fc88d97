import type { FocusCard } from '@/records/insights';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { inquiryOf } from './inquiry';
import { type Period, recently } from './period';
import { type About, topicNamed, understand, understandEach } from './question';
import { type Topic, topics } from './topics';
import { type Answer, answerToOther, bold, offer, plain } from './wording';

export interface Reply {
  answer: Answer;
  about: About | null;
}

const maySee = (topic: Topic, { sees }: ReportScope) => sees[topic.needs];

/** What can be asked here, what is asked most first. */
const examplesFor = (scope: ReportScope): string[] =>
  topics
    .filter((topic) => maySee(topic, scope) && (topic.needs !== 'comparisons' || scope.store === null))
    .map(({ example }) => example)
    .reverse()
    .slice(0, 6);

const offerHere = (sentence: string, scope: ReportScope): Reply => ({
  answer: offer(sentence, examplesFor(scope)),
  about: null,
});

function answerAbout(data: Data, asked: ReportScope, about: About): Reply {
  const topic = topicNamed(about.topic);
  if (!topic || !maySee(topic, asked)) {
    return offerHere('Your role does not show you these figures, so I can’t tell you them.', asked);
  }
  const store = data.stores.get(about.store);
  const scope = store ? { ...asked, store: store.id, stores: [store.id] } : asked;
  const answer = topic.answer(inquiryOf(data, scope, about.period, about.subject));
  const taught = data.aiMemoryFacts
    .where('organization', scope.organization.id)
    .filter(({ active, source, statement }) => active && source === 'user' && topic.asked.test(statement.toLowerCase()))
    .map(({ statement }) => `You told me: “${plain(statement)}”`);
  const content = [...(store ? [bold(plain(store.name))] : []), answer.content, ...taught].join('\n\n');
  return { answer: { ...answer, content }, about };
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
  late_orders: { topic: 'suppliers' },
  bills_due: { topic: 'expenses', next: 'Pay these bills, and record each of them as an expense.' },
};

/** An item that needs a look, over the days for which it reads as it did on the page that showed it, if any. */
function findSignal(data: Data, scope: ReportScope, code: string, title: string | undefined) {
  const today = dayIn(scope.organization.timezone, scope.now);
  let found: { card: FocusCard; period: Period } | undefined;
  for (const days of [30, 7, 90]) {
    const period = recently(today, days);
    const card = signalsOf(data, { ...scope, ...period }).find((signal) => signal.code === code);
    if (card && card.title === title) return { card, period };
    if (card) found ??= { card, period };
  }
  return found;
}

function explain(data: Data, scope: ReportScope, code: string, title: string | undefined): Reply {
  const found = findSignal(data, scope, code, title);
  if (!found) return offerHere('This needs your attention no longer.', scope);
  const { card, period } = found;
  const { topic: name = '', next } = ways[code] ?? {};
  const topic = topicNamed(name);
  const more = topic && maySee(topic, scope) ? answerAbout(data, scope, { topic: name, period }) : null;
  const content = [`${bold(plain(card.title))}. ${plain(card.detail)}`, next, more?.answer.content];
  return {
    answer: { ...more?.answer, content: content.filter(Boolean).join('\n\n') },
    about: more?.about ?? null,
  };
}

export function answerTo(data: Data, scope: ReportScope, question: string, earlier: About | null): Reply {
  const line = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(question)?.[1]?.trim();
  const code = line('Code');
  if (code) return explain(data, scope, code, line('Title'));

  const several = understandEach(data, scope, question);
  if (several.length > 1) {
    const replies = several.map((about) => answerAbout(data, scope, about));
    const evidence = replies.flatMap(({ answer }) => answer.metadata?.evidence ?? []);
    const content = replies.map(({ answer }) => answer.content).join('\n\n');
    return { answer: { content, metadata: { evidence } }, about: several.at(-1) ?? null };
  }

  const { about, elsewhere } = understand(data, scope, question, earlier);
  if (about) return answerAbout(data, scope, about);
  if (elsewhere) {
    const name = plain(elsewhere.name);
    return offerHere(`Here I don’t look at ${name}: choose ${name} as your store, and ask me there.`, scope);
  }
  return { answer: answerToOther(question, 'the figures of your business', examplesFor(scope)), about: null };
}
