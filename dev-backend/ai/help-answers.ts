import { counted } from '@/core/formats/text';
import { campaign, dashboardOf } from '../affiliate/routes';
import type { Call } from '../core/route';
import { walletRecord } from '../wallet/payouts';
import { walletOf } from '../wallet/protection';
import { type Answer, answerToOther, bold, moneyIn, plain, tell } from './wording';

type HelpCall = Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>;

interface HelpTopic {
  example: string;
  asked: RegExp;
  answer: (call: HelpCall) => Answer;
}

const money = moneyIn('NGN');

const helpTopics: HelpTopic[] = [
  {
    example: 'How do I withdraw my money?',
    asked: /withdraw|wallet|bank|pay ?out|balance|cash out/,
    answer(call) {
      const wallet = walletRecord(call.data, walletOf(call), call.now);
      const { min_amount, fee_percent, window_open, window_message, weekly_message } = wallet.withdrawal ?? {};
      const balance = Number(wallet.available_balance);
      const obstacle =
        (wallet.status !== 'active' && `Your wallet is ${wallet.status}, so nothing can be withdrawn now.`) ||
        (window_open === false && (window_message || 'Withdrawals are closed right now.')) ||
        weekly_message ||
        (balance < Number(min_amount) && 'That is less than the smallest withdrawal.');
      return tell(`You have ${bold(money(balance))} in your wallet.${obstacle ? ` ${obstacle}` : ''}`, {
        list: [
          `The smallest withdrawal is ${money(min_amount)}`,
          `The fee is ${fee_percent}% of the amount`,
          'The money goes to a verified bank account of yours',
        ],
        next: 'Open your wallet and choose to withdraw.',
      });
    },
  },
  {
    example: 'How do I share my link?',
    asked: /shar(e|ing)|link|code|invit|promot/,
    answer: (call) =>
      tell(`Your referral code is ${bold(dashboardOf(call).profile.code)}.`, {
        list: [
          'Share your link from the dashboard: whoever opens it signs up with your code',
          'Or have them type the code when they join',
        ],
      }),
  },
  {
    example: 'How are commissions worked out?',
    asked:
      /how (do|does|are|is)\b.*(commission|earn|work|program)|how much (can|do|will)|\brates?\b|percent|refer (&|and) earn/,
    answer() {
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
  },
  {
    example: 'How much have I earned?',
    asked: /earn|commission|paid|pending|money|income|make\b|made\b/,
    answer(call) {
      const { total, this_month, pending } = dashboardOf(call).earnings;
      return tell(`You have earned ${bold(money(total))} in commissions so far.`, {
        list: [`This month: ${bold(money(this_month))}`, `Still to be confirmed: ${bold(money(pending))}`],
      });
    },
  },
  {
    example: 'Whom have I referred so far?',
    asked: /refer|network|business|affiliate|tier|level|rank|sign(ed)? ?up/,
    answer(call) {
      const { stats, tiers } = dashboardOf(call);
      const { business_referrals, affiliate_referrals, conversion_rate } = stats;
      const next = tiers.find(({ unlocked }) => !unlocked);
      const brought = `${counted(business_referrals, 'business', 'businesses')} and ${counted(affiliate_referrals, 'affiliate')}`;
      return tell(`You have brought ${bold(brought)} so far.`, {
        list: [
          `${conversion_rate}% of the businesses pay for a plan`,
          next && `Your next tier is ${bold(next.name ?? '')}: ${next.description}`,
        ],
      });
    },
  },
];

export function helpWith(call: HelpCall, question: string): Answer {
  const text = question.toLowerCase();
  const topic = helpTopics.find(({ asked }) => asked.test(text));
  if (topic) return topic.answer(call);
  const examples = helpTopics.map(({ example }) => example);
  return answerToOther(question, [], 'about referring others and what it earns', examples);
}
