import { grants } from '../core/access';
import type { Data } from '../core/data';
import { type ReportScope, scopeOf } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { facetsOf, tellFigures } from './figures';
import { peopleIn } from './names';
import { isRemark } from './parts';
import { lastDays, todayIn } from './period';
import { understand } from './question';
import type { About } from './reading';
import type { AIMessageRow } from './rows';
import { topics } from './topics';
import { type Answer, bold, declined, isThanks, offer, plain, tell } from './wording';

export interface Reply {
  answer: Answer;
  about: About | null;
}

/** Says what can be asked here. */
function offerHere(sentence: string, { sees }: ReportScope, about: About | null = null): Reply {
  const examples = topics.flatMap(({ needs, example }) => (sees[needs] && example) || []);
  return { answer: offer(sentence, examples), about };
}

function answerAbout(data: Data, asked: ReportScope, about: About): Reply {
  const { standing } = asked;
  const { only, by } = about;
  const topic = topics.find(({ name }) => name === about.topic);
  const elsewhere = only.store?.find(({ keys }) => !standing.stores.includes(Number(keys[0])));
  if (elsewhere)
    return offerHere(`You don’t work in ${plain(elsewhere.label)}, so I can’t tell you its figures.`, asked, about);
  const places = only.store?.flatMap(({ keys }) => keys.map(Number));
  const store_id = places?.length === 1 ? places[0] : null;
  const scope = places ? { ...scopeOf(asked, { store_id }), stores: places } : asked;
  const { sees, stores } = scope;

  // What a customer bought, or one of the staff sold, is a figure of its own.
  const isOf = (facet: string) => by === facet || facet in only;
  const own = peopleIn(data, asked).seller.get(standing.membership.user);
  const isOwn = only.seller?.every(({ keys }) => keys[0] === own);
  const maySee =
    topic &&
    sees[topic.needs] &&
    (!isOf('seller') || isOwn || sees.employee_metrics) &&
    (!isOf('customer') || topic.name === 'debts' || (sees.customer_metrics && grants(standing, 'customer.view'))) &&
    (stores.length < 2 || !isOf('store') || sees.comparisons);
  const store = only.store ?? [{ label: data.stores.get(scope.store)?.name ?? 'all your stores', keys: stores }];
  const told = maySee && tellFigures({ data, scope, topic, about: { ...about, only: { ...only, store } } });
  if (!told) return offerHere('Your role does not show you these figures, so I can’t tell you them.', asked, about);
  const { first, top, bought, days, ...answer } = told;
  const taken =
    about.taken && `Only ${[facetsOf(about.taken.only).trim(), about.taken.days?.words].filter(Boolean).join(' ')}: `;
  const content = `${taken ?? ''}${answer.content}`.replace(/^(Only .*?): The /, '$1, the ');
  return {
    answer: { ...answer, content },
    about: { ...about, first, top, bought, days: days ?? about.periods[0] ?? about.days },
  };
}

/** What to do about that which needs attention, where its own words don't say it. */
const ways: Record<string, string> = {
  loss: 'Look at what costs the most, and at goods that are sold too cheaply.',
  falling_sales: 'See whether your best sellers are on the shelf.',
  debts_due: 'Remind those who owe you the most.',
  returns_pending: 'Open the approvals and decide on each return.',
  expenses_pending: 'Open the approvals: only what is approved counts as spent.',
};

/** What another page hands over. It is meant over the days for which it reads as it did there. */
function explain(data: Data, scope: ReportScope, code: string, title: string | undefined): Reply {
  const all = [30, 7, 90].flatMap((days) => signalsOf(data, { ...scope, ...lastDays(todayIn(scope), days) }));
  const cards = all.filter((one) => one.code === code);
  const card = cards.find((one) => one.title === title) ?? cards[0];
  if (!card) return offerHere('This needs your attention no longer.', scope);
  return { answer: tell(`${bold(plain(card.title))}. ${plain(card.detail)}`, { next: ways[code] }), about: null };
}

type Told = AIMessageRow['about'][];

/** "Who sold the most, and how much was it?" asks twice. */
const questionsIn = (question: string) => {
  const all = question.split(
    /(?<=\w\W+\w+\b.*?)[\s,;]+and (?=(?:how (?:much|many)|who|what|which|when)\b)|\?\s+(?=\w)/i,
  );
  const asked = all.filter((one) => !isRemark(one));
  return asked[0] ? asked : all;
};

/** Goes on with what was told last; nothing, where that question had no answer. */
export function answerTo(data: Data, scope: ReportScope, question: string, told: Told = []): Reply {
  const line = (name: string) => new RegExp(`^${name}: (.+)$`, 'm').exec(question)?.[1]?.trim();
  const code = line('Code');
  if (code) return explain(data, scope, code, line('Title'));
  // Reading takes time for each word.
  if (question.length > 400) return offerHere('That is too long for me. Please ask one thing at a time.', scope);
  if (isThanks(question)) return { answer: tell('You’re welcome.'), about: told.at(-1) ?? null };

  const replies: Reply[] = [];
  for (const one of questionsIn(question)) {
    const reply = answerOne(data, scope, one, [...told, ...replies.map(({ about }) => about)]);
    if (!reply.about?.topic) return reply;
    replies.push(reply);
  }
  // "How much came in by card and how much in cash this month?"
  const ending = replies.at(-1)?.about;
  if (replies[1] && ending?.periods[0] && !replies[0]?.about?.periods[0])
    replies[0] = answerOne(data, scope, questionsIn(question)[0] ?? '', [ending]);
  const content = replies.map(({ answer }) => answer.content).join('\n\n');
  return replies[1] ? { answer: tell(content), about: replies.at(-1)?.about ?? null } : (replies[0] as Reply);
}

function answerOne(data: Data, scope: ReportScope, question: string, told: Told): Reply {
  // Whoever was asked "only in Annex, or altogether?" may go on with something else.
  const isChoice = /^\W*((only|just|in|at|all|both|altogether|together|everywhere)\b|\w+\W*$)/i.test(question);
  const before = told.at(-1)?.either && !isChoice ? null : told.at(-1);
  const isUsual = /usually|normally/i.test(question);
  const usual = before && isUsual ? { ...before, periods: [], spoken: undefined, bought: undefined } : before;
  // What is proposed to them means the same at any time.
  const last = topics.some(({ example }) => example === question.trim()) ? undefined : usual;
  const { about, unclear, leans, past } = understand(data, scope, question, last);
  // Whoever asks why goes on about the same.
  const isOfSame = /^\W*((and|but|so) )?(why|is (that|it|this) (good|bad|normal|ok))\b/i.test(question);
  if (!about) return offerHere(declined(unclear, leans && told.length > 0), scope, isOfSame ? last : past);
  const { whom, either, ...rest } = about;
  if (either) {
    const only = { ...either, ...about.only };
    return { answer: tell(`Only${facetsOf(either)}, or altogether?`), about: { ...about, only } };
  }
  if (!whom) return answerAbout(data, scope, about);
  // "Blessing’s sales" may be those of a seller who has another name.
  if (/(^|,)(sale|how)\b/.test(`${rest.senses}`) || whom.length > 5 || rest.only.customer?.length !== whom.length)
    return { answer: tell(`Whom do you mean: ${whom.map(({ label }) => plain(label)).join(', ')}?`), about: null };
  // "How much does Blessing owe?" is told of each who is called so.
  const each = whom.map((one) => answerAbout(data, scope, { ...rest, only: { ...rest.only, customer: [one] } }));
  return { answer: tell(each.map(({ answer }) => answer.content).join('\n\n')), about: rest };
}
