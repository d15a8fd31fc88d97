import type { InsightCapability } from '@/records/insights';
import { aboutAttention, aboutExpenses, aboutRestocking, aboutStores, aboutSuppliers } from './business-answers';
import type { Inquiry } from './inquiry';
import { aboutProduct, aboutSeller } from './named-answers';
import { aboutBestSellers, aboutDebts, aboutPayments, aboutProfit, aboutSales } from './sales-answers';
import type { Answer } from './wording';

export interface Topic {
  name: string;
  /** As somebody would ask for it. */
  example: string;
  asked: RegExp;
  /** Its figures are the sums of some days. */
  ofDays?: true;
  /** Whoever may not see these figures gets no answer. */
  needs: InsightCapability;
  answer: (inquiry: Inquiry) => Answer;
}

const never = /$^/;

/** What a question is about that names a product or somebody of the staff. */
export const aProduct: Topic = {
  name: 'product',
  example: 'How many are left?',
  asked: never,
  needs: 'operations',
  answer: aboutProduct,
};
export const aSeller: Topic = {
  name: 'seller',
  example: 'How much did they sell?',
  asked: never,
  needs: 'employee_metrics',
  answer: aboutSeller,
};

/** Everything that the assistant knows. The first one that a question names is meant; what is asked most comes last. */
export const topics: Topic[] = [
  {
    name: 'attention',
    example: 'What needs my attention?',
    asked: /attention|urgent|focus|worr(y|ied)|wrong|what (should|can|must) i do|going on|how is (my )?business/,
    needs: 'operations',
    answer: aboutAttention,
  },
  {
    name: 'stores',
    example: 'Compare my stores.',
    asked: /compare|(which|best|each|every|all) (of my )?(store|shop|branch)/,
    ofDays: true,
    needs: 'comparisons',
    answer: aboutStores,
  },
  {
    name: 'suppliers',
    example: 'Are there supplier issues I should review?',
    asked: /supplier|wholesaler|vendor|deliver(y|ies)|shipment|(my|purchase|late|open) orders?\b/,
    needs: 'supplier_metrics',
    answer: aboutSuppliers,
  },
  {
    name: 'debts',
    example: 'Who owes me money?',
    // What the business itself owes is in no report.
    asked: /^(?!.*\b(i|we)( \w+)? ow(e|ing)).*(\bow(e|es|ed|ing)\b|debt|unpaid|on credit|not (been )?paid|outstanding)/,
    needs: 'revenue',
    answer: aboutDebts,
  },
  {
    name: 'payments',
    example: 'How much cash came in today?',
    asked: /^(?!.*(expense|spen[dt]|have|hand)).*\b(cash|transfers?|cards?|pos)\b/,
    ofDays: true,
    needs: 'revenue',
    answer: aboutPayments,
  },
  {
    name: 'expenses',
    example: 'Explain my recent expense trend.',
    asked: /expense|spen[dt]|spending|\bbills?\b|\bcosts?\b/,
    ofDays: true,
    needs: 'expenses',
    answer: aboutExpenses,
  },
  {
    name: 'profit',
    example: 'Did I make a profit last month?',
    asked: /profit|\bloss|margin|\bgain/,
    ofDays: true,
    needs: 'profit',
    answer: aboutProfit,
  },
  {
    name: 'best sellers',
    example: 'What sells best?',
    asked:
      /best.?sell|(sell(s|ing)?|sold) (the )?(best|most|fast)|(top|popular|fast.moving|best) (\d+ )?(product|item|good|thing)/,
    ofDays: true,
    needs: 'sales',
    answer: aboutBestSellers,
  },
  {
    name: 'restocking',
    example: 'What should I restock?',
    asked: /^(?!.*\b(worth|value)).*(stock|\border\b|to buy|run(s|ning)? (out|low)|sold out|finish|running out)/,
    needs: 'operations',
    answer: aboutRestocking,
  },
  {
    name: 'sales',
    example: 'How much did I sell last week?',
    asked:
      /\bsales?\b|\bsell|\bsold\b|revenue|turnover|earn|\bmake\b|\bmade\b|income|takings|c[ao]me in|br(ing|ought)|(take|took) in|how (did|are) (we|i) do|how was\W*$|picking up/,
    ofDays: true,
    needs: 'sales',
    answer: aboutSales,
  },
];
