import { counted } from '@/core/formats/text';
import { campaign, dashboardOf } from '../affiliate/routes';
import type { Call } from '../core/route';
import { walletRecord } from '../wallet/payouts';
import { walletOf } from '../wallet/protection';
import { type Answer, answerToOther, bold, moneyIn, plain, tell } from './wording';

type HelpCall = Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>;
const money = moneyIn('NGN');

/** What affiliates ask, each with an example and the words that tell it. The first one that fits is meant. */
const helpTopics: [example: string, asked: RegExp, answer: (call: HelpCall) => Answer][] = [
  [
    'How do I withdraw my money?',
    /withdraw|wallet|bank|pay ?out|balance|cash out/,
    (call) => {
      const { status, available_balance, withdrawal } = walletRecord(call.data, walletOf(call), call.now);
      const { min_amount, fee_percent, window_open, window_message, weekly_message } = withdrawal ?? {};
      const obstacle =
        (status !== 'active' && `Your wallet is ${status}, so nothing can be withdrawn now.`) ||
        (window_open === false && (window_message || 'Withdrawals are closed right now.')) ||
        weekly_message;
      return tell(`You have ${bold(money(available_balance))} in your wallet. ${obstacle || ''}`, {
        list: [`The smallest withdrawal is ${money(min_amount)}`, `The fee is ${fee_percent}% of the amount`],
        next: 'Open your wallet and choose to withdraw. The money goes to a verified bank account of yours.',
      });
    },
  ],
  [
    'How do I share my link?',
    /shar(e|ing)|link|code|invit|promot/,
    (call) =>
      tell(`Your referral code is ${bold(dashboardOf(call).profile.code)}.`, {
        next: 'Share your link from the dashboard: whoever opens it signs up with your code.',
      }),
  ],
  [
    'How are commissions worked out?',
    /how (do|does|are|is)\b.*(commission|earn|work|program)|how much (can|do|will)|\brates?\b|percent|refer (&|and) earn/,
    () => {
      const { short_duration_basis_rate, long_duration_basis_rate, level1_rate, level2_rate } = campaign.plan;
      return tell(plain(campaign.description), {
        list: [
          `A business on a short plan: ${bold(`${short_duration_basis_rate}%`)} of a month’s price`,
          `A business on a long plan: ${bold(`${long_duration_basis_rate}%`)} of a month’s price`,
          `What affiliates earn whom you brought: ${bold(`${level1_rate}%`)} of it for you`,
          `What those earn whom they brought: ${bold(`${level2_rate}%`)}`,
        ],
      });
    },
  ],
  [
    'How much have I earned?',
    /earn|commission|paid|pending|money|income|make\b|made\b/,
    (call) => {
      const { total, this_month, pending } = dashboardOf(call).earnings;
      return tell(`You have earned ${bold(money(total))} in commissions so far.`, {
        list: [`This month: ${bold(money(this_month))}`, `Still to be confirmed: ${bold(money(pending))}`],
      });
    },
  ],
  [
    'Whom have I referred so far?',
    /refer|network|business|affiliate|tier|level|rank|sign(ed)? ?up/,
    (call) => {
      const { business_referrals: businesses, affiliate_referrals, conversion_rate } = dashboardOf(call).stats;
      const brought = `${counted(businesses, 'business', 'businesses')} and ${counted(affiliate_referrals, 'affiliate')}`;
      return tell(`You have brought ${bold(brought)} so far. ${conversion_rate}% of the businesses pay for a plan.`);
    },
  ],
];

export function helpWith(call: HelpCall, question: string): Answer {
  const topic = helpTopics.find(([, asked]) => asked.test(question.toLowerCase()));
  const examples = helpTopics.map(([example]) => example);
  return topic?.[2](call) ?? answerToOther(question, [], 'about referring others and what it earns', examples);
}
