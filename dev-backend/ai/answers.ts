import { formatPrice } from '@/core/formats/money';
import { counted } from '@/core/formats/text';
import type { AIMessage } from '@/records/assistant';
import type { InsightCapability } from '@/records/insights';
import { dashboardOf } from '../affiliate/routes';
import type { Data } from '../core/data';
import { refusal } from '../core/refusal';
import type { Call } from '../core/route';
import { expensesReport } from '../insights/expenses';
import { overviewReport } from '../insights/overview';
import { salesReport } from '../insights/sales';
import type { ReportScope } from '../insights/scope';
import { signalsOf } from '../insights/signals';
import { lateOrders } from '../insights/suppliers';
import { inventoryOf } from '../inventory/stock';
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

const list = (lines: string[]) => lines.map((line) => `- ${line}`).join('\n');

type Topic = [words: RegExp, needs: InsightCapability, answer: (data: Data, scope: ReportScope) => string | Answer];

/** The first topic whose pattern fits the question answers it, from the reports of the last 30 days. */
const topics: Topic[] = [
  [
    /attention/i,
    'operations',
    (data, scope) => {
      const signals = signalsOf(data, scope).map(({ title, detail }) => `**${title}**: ${detail}`);
      return signals.length ? `This needs your attention:\n\n${list(signals)}` : 'Nothing needs your attention.';
    },
  ],
  [
    /stock/i,
    'operations',
    (data, { stores }) => {
      const low = lowStock(data, stores);
      const lines = low.slice(0, 10).map(({ store, product, variant }) => {
        const { available_qty } = inventoryOf(data, store, variant.id);
        return `${names(product, variant).label}: ${available_qty} left`;
      });
      return `**${counted(low.length, 'product is', 'products are')} low on stock.**\n\n${list(lines)}`;
    },
  ],
  [
    /compare/i,
    'comparisons',
    (data, scope) => {
      const stores = overviewReport(data, scope).store_comparison ?? [];
      const rows = stores.map(({ store_name, sales_count = 0 }) => `| ${store_name} | ${sales_count} |`);
      return rows.length ? ['| Store | Sales |', '|---|--:|', ...rows].join('\n') : 'There is only one store here.';
    },
  ],
  [
    /sales|sell|sold/i,
    'sales',
    (data, scope) => {
      const { summary, top_products: [best] = [] } = salesReport(data, scope);
      const sales = summary?.sales_count ?? 0;
      const evidence = [{ source: 'sales', metric: 'sales_count', label: 'Completed sales', value: sales }];
      const content = `You sold **${counted(sales, 'time')}** in the last 30 days.${best ? ` Most wanted: ${best.title}.` : ''}`;
      return { content, metadata: { evidence } };
    },
  ],
  [
    /expense|spent/i,
    'expenses',
    (data, scope) => {
      const { total } = expensesReport(data, scope).summary;
      return `You spent **${formatPrice(total, scope.organization.currency)}** in the last 30 days.`;
    },
  ],
  [
    /supplier/i,
    'supplier_metrics',
    (data, scope) => `${counted(lateOrders(data, scope).length, 'order is', 'orders are')} late.`,
  ],
];

function answerTestWord(question: string): Answer | undefined {
  if (/^fail/i.test(question)) throw refusal(500, 'The assistant is busy. Try again later.');
  return /^example/i.test(question) ? { content: EXAMPLE } : undefined;
}

const OTHERWISE = 'I can tell you about sales, stock, expenses and what needs attention.';

export function answerTo(data: Data, scope: ReportScope, question: string): Answer {
  const topic = topics.find(([words, needs]) => scope.sees[needs] && words.test(question));
  const answer = answerTestWord(question) ?? topic?.[2](data, scope) ?? OTHERWISE;
  return typeof answer === 'string' ? { content: answer } : answer;
}

export function answerAffiliate(
  call: Pick<Call<string, unknown, 'user'>, 'data' | 'user' | 'now'>,
  question: string,
): Answer {
  const { earnings, profile } = dashboardOf(call);
  const content = /earn|paid|commission/i.test(question)
    ? `You have earned ${formatPrice(earnings.total, 'NGN')} so far.`
    : `Share your link from the dashboard. Your code is **${profile.code}**.`;
  return answerTestWord(question) ?? { content };
}
