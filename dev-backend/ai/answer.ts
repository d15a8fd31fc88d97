import { grants, storesOf } from '../core/access';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { type ReportScope, scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { tellFigures } from './figures';
import { recently } from './period';
import { type About, shapeOf, understand } from './question';
import { examples, topics } from './topics';
import { type Answer, answerToOther, bold, offer, plain } from './wording';

export interface Reply {
  answer: Answer;
  about: About | null;
}

/** What can be asked here. */
const examplesFor = ({ sees, store }: ReportScope): string[] =>
  examples
    .flatMap(([needs, question]) => (sees[needs] && (needs !== 'comparisons' || store === null) ? question : []))
    .slice(0, 6);

const offerHere = (sentence: string, scope: ReportScope): Reply => ({
  answer: offer(sentence, examplesFor(scope)),
  about: null,
});

function answerAbout(data: Data, asked: ReportScope, about: About): Reply {
  const { standing, organization } = asked;
  const topic = topics.find(({ name }) => name === about.topic);
  const places = about.only.store?.flatMap(({ keys }) => keys.map(Number));
  const elsewhere = about.only.store?.find(({ keys }) => !standing.stores.includes(Number(keys[0])));
  if (elsewhere)
    return offerHere(`You don’t work in ${plain(elsewhere.label)}, so I can’t tell you its figures.`, asked);
  const store_id = places?.length === 1 ? places[0] : null;
  const scope = places ? { ...scopeOf(asked, { store_id }), stores: places } : asked;
  const { sees, stores } = scope;

  // What a customer bought, or one of the staff sold, is a figure of its own.
  const isOf = (facet: string) => (topic && shapeOf(about.senses, topic).by === facet) || facet in about.only;
  const maySee =
    topic &&
    sees[topic.needs] &&
    (!topic.right || grants(standing, topic.right)) &&
    (!isOf('seller') || sees.employee_metrics) &&
    (!isOf('customer') || topic.name === 'debts' || (sees.customer_metrics && grants(standing, 'customer.view'))) &&
    (stores.length < 2 || !isOf('store') || sees.comparisons);
  // An answer names the stores that it is about, where there are several.
  const isOnly = storesOf(data, organization.id).length < 2;
  const place = { label: data.stores.get(scope.store)?.name ?? 'all your stores', keys: stores };
  const store = about.only.store ?? (isOnly ? undefined : [place]);
  const told = maySee ? tellFigures({ data, scope, topic, about: { ...about, only: { ...about.only, store } } }) : null;
  if (!told) return offerHere('Your role does not show you these figures, so I can’t tell you them.', asked);
  const { first, ...answer } = told;
  return { answer, about: { ...about, first } };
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

/** What another page hands over. It is meant over the days for which it reads as it did there. */
function explain(data: Data, scope: ReportScope, code: string, title: string | undefined): Reply {
  const found = [30, 7, 90].flatMap((days) => {
    const period = recently(dayIn(scope.organization.timezone, scope.now), days);
    const card = signalsOf(data, { ...scope, ...period }).find((signal) => signal.code === code);
    return card ? { card, period } : [];
  });
  const meant = found.find(({ card }) => card.title === title) ?? found[0];
  if (!meant) return offerHere('This needs your attention no longer.', scope);
  const { card, period } = meant;
  const { topic, next } = ways[code] ?? {};
  const more = topic ? answerAbout(data, scope, { topic, senses: [], periods: [period], only: {} }) : null;
  const content = [`${bold(plain(card.title))}. ${plain(card.detail)}`, next, more?.about && more.answer.content];
  return { answer: { content: content.filter(Boolean).join('\n\n') }, about: more?.about ?? null };
}

/** In letters. Reading takes time for each word. */
const longest = 400;

export function answerTo(data: Data, scope: ReportScope, question: string, earlier: About | null): Reply {
  const line = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(question)?.[1]?.trim();
  const code = line('Code');
  if (code) return explain(data, scope, code, line('Title'));

  if (question.length > longest) return offerHere('That is too long for me. Please ask one thing at a time.', scope);
  const { about, people, unclear } = understand(data, scope, question, earlier);
  if (people) return { answer: { content: `Whom do you mean: ${people.map(plain).join(', ')}?` }, about };
  if (about) return answerAbout(data, scope, about);

  // "What did I sell and spend last month?" asks two things, about the same days.
  const [text = '', more = ''] = question.split(/\?\s+|\band\b/i);
  const one = understand(data, scope, text, earlier).about;
  const two = one && understand(data, scope, `and ${more}`, one).about;
  if (two && question.length <= text.length + more.length + 3) {
    const replies = [one.periods.length ? one : { ...one, periods: two.periods }, two].map((part) =>
      answerAbout(data, scope, part),
    );
    const evidence = replies.flatMap(({ answer }) => answer.metadata?.evidence ?? []);
    return {
      answer: { content: replies.map(({ answer }) => answer.content).join('\n\n'), metadata: { evidence } },
      about: two,
    };
  }
  return { answer: answerToOther(question, unclear, 'the figures of your business', examplesFor(scope)), about: null };
}
