import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import type { ReportScope } from '../insights/scope';
import { before, isWhole, type Period } from './period';
import { type Money, moneyIn } from './wording';

/** What an answer is made from: the figures of some days, as far as the asker may see them. */
export interface Inquiry {
  data: Data;
  scope: ReportScope;
  period: Period;
  /** The days before, where the books go back that far and the two can be compared. */
  earlier: { scope: ReportScope; words: string } | null;
  money: Money;
  /** Of which store or stores: "Main", "your stores". */
  place: string;
  /** The product or the person that was named, where the topic is one. */
  subject?: number;
}

export function inquiryOf(data: Data, asked: ReportScope, period: Period, subject?: number): Inquiry {
  const { first, last } = period;
  const { words, ...days } = before(period);
  const isComparable =
    isWhole(period, dayIn(asked.organization.timezone, asked.now)) &&
    asked.stores.some((store) => (data.sales.where('store', store)[0]?.sold_at ?? asked.now) < days.first);
  return {
    data,
    scope: { ...asked, first, last },
    period,
    earlier: isComparable ? { scope: { ...asked, ...days }, words } : null,
    money: moneyIn(asked.organization.currency),
    place: data.stores.get(asked.store)?.name ?? 'your stores',
    subject,
  };
}
