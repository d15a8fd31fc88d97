import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import type { Answer } from './conversations';
import { inquiryOf } from './inquiry';
import { before, type Period, readPeriod, recently } from './period';
import { type Topic, topics } from './topics';
import { bold, plain, tell } from './wording';

/** What an answer was about, which a question like "and last month?" takes up again. */
export interface About {
  topic: string;
  period: Period;
}

export interface Reply {
  answer: Answer;
  about: About | null;
}

/** Words that ask for nothing by themselves. */
const fillers =
  /\b(and|what|how|about|for|in|on|the|of|only|then|please|much|many|did|i|we|was|it|is|that|so|ok|okay)\b|\W/g;

const named = (name: string | undefined) => topics.find((topic) => topic.name === name);
const maySee = (topic: Topic, { sees }: ReportScope) => sees[topic.needs];

function offer(sentence: string, scope: ReportScope): Reply {
  const known = topics.filter(
    (topic) => maySee(topic, scope) && (topic.needs !== 'comparisons' || scope.store === null),
  );
  return {
    answer: tell(sentence, {
      list: known
        .toReversed()
        .slice(0, 6)
        .map(({ example }) => example),
    }),
    about: null,
  };
}

function answerAbout(data: Data, scope: ReportScope, topic: Topic, period: Period): Reply {
  if (!maySee(topic, scope)) {
    return offer(
      'Your role does not show you these figures, so I can’t tell you them. You can ask me, for example:',
      scope,
    );
  }
  const answer = topic.answer(inquiryOf(data, scope, period));
  const taught = data.aiMemoryFacts
    .where('organization', scope.organization.id)
    .filter(({ active, source, statement }) => active && source === 'user' && topic.asked.test(statement.toLowerCase()))
    .map(({ statement }) => `You told me: “${plain(statement)}”`);
  return {
    answer: { ...answer, content: [answer.content, ...taught].join('\n\n') },
    about: { topic: topic.name, period },
  };
}

/** For what needs attention: where the figures behind it are, or what to do. */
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

/** Answers for an item that another page showed, which may have counted other days. */
function explain(data: Data, scope: ReportScope, today: string, code: string, title: string | undefined): Reply {
  const found = [30, 7, 90].flatMap((days) => {
    const period = recently(today, days);
    const card = signalsOf(data, { ...scope, ...period }).find((signal) => signal.code === code);
    return card ? [{ card, period }] : [];
  });
  const { card, period } = found.find((one) => one.card.title === title) ?? found[0] ?? {};
  const { topic, next = '' } = ways[code] ?? {};
  if (!card || !period) return offer('This needs your attention no longer. You can ask me, for example:', scope);
  const subject = named(topic);
  const more = subject && maySee(subject, scope) ? answerAbout(data, scope, subject, period) : null;
  const content = [`${bold(plain(card.title))}. ${plain(card.detail)}`, next, more?.answer.content];
  return {
    answer: { ...more?.answer, content: content.filter(Boolean).join('\n\n') },
    about: more?.about ?? null,
  };
}

export function answerTo(data: Data, scope: ReportScope, question: string, earlier: About | null): Reply {
  const today = dayIn(scope.organization.timezone, scope.now);
  const line = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(question)?.[1]?.trim();
  const code = line('Code');
  if (code) return explain(data, scope, today, code, line('Title'));

  const { period: read, rest } = readPeriod(question, today);
  const goesBack = earlier && !read && /\bbefore\b/.test(rest);
  const period = goesBack ? before(earlier.period) : read;
  const topic = topics.find(({ asked }) => asked.test(rest));
  if (topic) {
    const goesOn = /^(and|what about|how about)\b/i.test(question);
    return answerAbout(data, scope, topic, period ?? (goesOn && earlier ? earlier.period : recently(today)));
  }
  const last = named(earlier?.topic);
  const isMore = period && (goesBack || !rest.replace(fillers, ''));
  if (last && isMore) return answerAbout(data, scope, last, period);
  if (/^\W*(thanks|thank you|thx)\b/i.test(question)) return { answer: tell('You’re welcome.'), about: earlier };
  return offer('I can’t answer that: I only know the figures of your business. You can ask me, for example:', scope);
}
