import { z } from 'zod';
import { filled } from '../core/body';
import { roundMoney } from '../core/money';
import { denied, invalid } from '../core/refusal';
import type { MemberCall } from '../core/route';
import { isOpenTo } from './records';

export const paymentMethod = z.enum(['cash', 'bank_transfer', 'pos', 'wallet', 'cheque', 'credit', 'other']);
export const text = z.string().trim();

/** Money as people enter it: decimal text, in a form as in JSON. */
export const amount = z
  .union([filled, z.number()], 'is required')
  .transform(Number)
  .refine((value) => value > 0, 'must be greater than zero')
  .transform(roundMoney);

type References = { category?: number; vendor?: number | null; store?: number | null };

/** Refuses a category, vendor or store of another business, and a store where the user doesn't work. */
export function checkReferences(
  { data, organization, standing }: MemberCall,
  { category, vendor, store }: References,
): void {
  const isOwn = (row?: { organization: number | null }) =>
    row && (row.organization ?? organization.id) === organization.id;
  if (category !== undefined && !isOwn(data.expenseCategories.get(category))) {
    throw invalid({ category: 'There is no such category.' });
  }
  if (vendor && !isOwn(data.expenseVendors.get(vendor))) throw invalid({ vendor: 'There is no such vendor.' });
  if (!store) return;
  if (!isOwn(data.stores.get(store))) throw invalid({ store: 'There is no such store.' });
  if (!isOpenTo(standing, store)) throw denied();
}
