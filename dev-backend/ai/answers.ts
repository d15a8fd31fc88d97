/*
 * Turns a question into a Markdown answer by looking for telling words in it and filling a fixed
 * sentence, list or table with figures from the reports. A business question goes to the first
 * topic that both fits its words and shows figures the scope allows; a topic the user may not see
 * is passed over, so a later one can still answer. Words for testing come before the topics, and a
 * general hint comes after them. Questions about referrals use no topics and get the user's code
 * and earnings. Nothing is stored here: the caller keeps the returned content and metadata.
 */
import { formatPrice } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { AIMessage } from '@/records/assistant';
import type { InsightCapability } from '@/records/insights';
import { earningsOf, profileOf } from '../affiliate/records';
import type { Data } from '../core/data';
import { refusal } from '../core/refusal';
import { expensesReport } from '../insights/expenses';
import { overviewReport } from '../insights/overview';
import { salesReport } from '../insights/sales';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { lateOrders } from '../insights/suppliers';
import { lowStock, names } from '../products/records';

export type Answer = Pick<AIMessage, 'content' | 'metadata'>;

/** The answer to "example": every kind of Markdown that the transcript draws. */
const EXAMPLE = `## A heading
**Bold**, _italic_, \`code\` and [a link](https://example.com).

1. First
2. Second
   - [x] done
   - [ ] open

> A quote

| Store | Sales |
|---|--:|
| Main | 12 |

\`\`\`
a block
\`\`\`

---`;

interface Topic {
  /**
   * Must not carry the g flag: test() would then remember where it stopped and could miss a match
   * in the next question.
   */
  words: RegExp;
  /** Without the right to these figures, the user gets no answer from them. */
  needs: InsightCapability;
  /**
   * Runs after the right in needs has been checked, and does not check it again.
   */
  answer: (data: Data, scope: ReportScope) => Answer;
}

/** The first topic that fits a question answers it, from the reports of the last 30 days. */
const topics: Topic[] = [
  {
    words: /attention/i,
    needs: 'operations',
    answer(data, scope) {
      const signals = signalsOf(data, scope).map(({ title, detail }) => `- **${title}**: ${detail}`);
      if (!signals.length) return { content: 'Nothing needs your attention.' };
      return { content: `This needs your attention:\n\n${signals.join('\n')}` };
    },
  },
  {
    words: /stock/i,
    needs: 'operations',
    answer(data, { stores }) {
      const low = lowStock(data, stores);
      // The list stops at ten, while the number in the title counts all of them: with 14 low, the
      // title says 14 above ten lines.
      const lines = low.slice(0, 10).map(({ product, variant }) => `- ${names(product, variant).label}`);
      const title = counted(low.length, 'product is', 'products are');
      return { content: `**${title} low on stock.**\n\n${lines.join('\n')}` };
    },
  },
  {
    words: /compare/i,
    needs: 'comparisons',
    answer(data, scope) {
      const stores = overviewReport(data, scope).store_comparison ?? [];
      // A store whose row has no count appears with 0, so the cell is not filled with "undefined".
      const rows = stores.map(({ store_name, sales_count = 0 }) => `| ${store_name} | ${sales_count} |`);
      return { content: ['| Store | Sales |', '|---|--:|', ...rows].join('\n') };
    },
  },
  {
    words: /sales|sell|sold/i,
    needs: 'sales',
    answer(data, scope) {
      const value = salesReport(data, scope).summary?.sales_count ?? 0;
      // The same value goes into the evidence and the sentence, so the two cannot differ.
      const evidence = [{ source: 'sales', metric: 'sales_count', label: 'Completed sales', value }];
      return { content: `You sold **${counted(value, 'time')}** in the last 30 days.`, metadata: { evidence } };
    },
  },
  {
    words: /expense|spent/i,
    needs: 'expenses',
    answer(data, scope) {
      const total = formatPrice(expensesReport(data, scope).summary.total, scope.organization.currency);
      return { content: `You spent **${total}** in the last 30 days.` };
    },
  },
  {
    words: /supplier/i,
    needs: 'supplier_metrics',
    answer: (data, scope) => ({
      content: `${counted(lateOrders(data, scope).length, 'order is', 'orders are')} late.`,
    }),
  },
];

/** Tests and developers ask for an example and for a failure. */
function answerTestWord(question: string): Answer | undefined {
  // Any question that begins with these letters fails, "Failed payments" too. The throw leaves the
  // chat route before anything is stored.
  if (/^fail/i.test(question)) throw refusal(500, 'The assistant is busy. Try again later.');
  return /^example/i.test(question) ? { content: EXAMPLE } : undefined;
}

const UNKNOWN: Answer = { content: 'I can tell you about sales, stock, expenses and what needs attention.' };

export function answerAboutBusiness(data: Data, scope: ReportScope, question: string): Answer {
  // Rights are part of the search, not a check after it. "Which stock sold best?" fits stock
  // first, but for somebody who sees sales and not operations it is answered with the sales.
  const topic = topics.find(({ words, needs }) => scope.sees[needs] && words.test(question));
  // The topic is only chosen above; its report is worked out here, and not at all if a test word
  // has already given an answer.
  return answerTestWord(question) ?? topic?.answer(data, scope) ?? UNKNOWN;
}

/**
 * The wording of the question matters for the test words alone; any other question gets the same
 * sentence. Earnings are shown in naira, as no organization with a currency of its own is
 * involved.
 */
export function answerAboutReferrals(data: Data, user: number, question: string): Answer {
  const profile = profileOf(data, user);
  const earned = formatPrice(earningsOf(data, profile).total, 'NGN');
  return (
    answerTestWord(question) ?? {
      content: `Your code is **${profile.code}**. You have earned ${earned} with it so far.`,
    }
  );
}
