import { counted } from '@/core/formats/text';
import { campaign, dashboardOf } from '../affiliate/routes';
import type { Call } from '../core/route';
import { walletRecord } from '../wallet/payouts';
import { walletOf } from '../wallet/protection';
import { type Answer, isThanks, moneyIn, offer, plain, tell } from './wording';

type HelpCall = Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>;
const money = moneyIn('NGN');

/** What affiliates ask, each with the words that tell it. The first one that fits is meant. */
const helpTopics: [question: string, asked: RegExp, answer: (call: HelpCall) => string][] = [
  [
    'How do I withdraw my money?',
    /withdraw|wallet|bank|pay ?out|balance|cash out/,
    (call) => {
      const { available_balance, withdrawal } = walletRecord(call.data, walletOf(call), call.now);
      const terms = `at least ${money(withdrawal?.min_amount)} at a time, for a fee of ${withdrawal?.fee_percent}%`;
      return `You have ${money(available_balance)} in your wallet. There you can withdraw it: ${terms}.`;
    },
  ],
  [
    'How do I share my link?',
    /shar(e|ing)|link|code|invit|promot/,
    (call) =>
      `Share it from the dashboard: whoever opens it signs up with your code, ${dashboardOf(call).profile.code}.`,
  ],
  [
    'How are commissions worked out?',
    /how (do|does|are|is)\b.*(commission|earn|work|program)|how much (can|do|will)|\brates?\b|percent|refer (&|and) earn/,
    () => {
      const { short_duration_basis_rate: short, long_duration_basis_rate: long } = campaign.plan;
      return `${plain(campaign.description)} Of a month’s price that is ${short}% for a short plan and ${long}% for a long one.`;
    },
  ],
  [
    'How much have I earned?',
    /earn|commission|paid|pending|money|income|make\b|made\b/,
    (call) => {
      const { total, this_month, pending } = dashboardOf(call).earnings;
      return `You have earned ${money(total)} so far, ${money(this_month)} of it this month. ${money(pending)} has still to be confirmed.`;
    },
  ],
  [
    'Whom have I referred so far?',
    /refer|network|business|affiliate|tier|level|rank|sign(ed)? ?up/,
    (call) => {
      const { business_referrals: businesses, affiliate_referrals: affiliates } = dashboardOf(call).stats;
      return `You have brought ${counted(businesses, 'business', 'businesses')} and ${counted(affiliates, 'affiliate')} so far.`;
    },
  ],
];

export function helpWith(call: HelpCall, question: string): Answer {
  if (isThanks(question)) return tell('You’re welcome.');
  const topic = helpTopics.find(([, asked]) => asked.test(question.toLowerCase()));
  if (topic) return tell(topic[2](call));
  return offer(
    'I can’t answer that: I only know about referring others and what it earns.',
    helpTopics.map(([example]) => example),
  );
}
