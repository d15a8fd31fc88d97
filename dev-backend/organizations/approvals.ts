/*
 * Gathers what waits for the caller's decision into one reply, with returns and expenses as two
 * separate lists, each newest first. Each list depends on its own grant, so a caller who holds
 * just one of them gets the other list empty rather than a refusal. Related names are looked up by
 * id while the records are shaped, and the counts are taken from the finished lists.
 */
import type { OrganizationApprovals } from '@/records/organization';
import { grants } from '../core/access';
import { newestFirst } from '../core/lists';
import type { MemberCall } from '../core/route';
import { expensesOf } from '../expenses/records';
import { returnFigures } from '../sales/records';
import { person } from '../users/person';

/** The pending returns and expenses that the caller may approve. */
export function pendingApprovals({ data, organization, standing }: MemberCall): OrganizationApprovals {
  // Without the grant the store list is empty, so no return passes the filter below.
  const stores = grants(standing, 'sale.return.approve') ? standing.stores : [];
  const waiting = data.returns.filter((row) => row.status === 'pending' && stores.includes(row.store));
  const returns = newestFirst(waiting).map((row) => {
    const { quantity, return_conditions } = returnFigures(row);
    const sale = data.sales.get(row.sale);
    // A missing sale or store gives empty texts, so the record keeps its shape.
    return {
      id: row.id,
      sale: { id: row.sale, title: sale?.title ?? '', sale_ref: sale?.sale_ref ?? '' },
      store: { id: row.store, name: data.stores.get(row.store)?.name ?? '' },
      created_at: row.created_at,
      quantity,
      return_conditions,
      created_by: person(data, row.user),
      note: row.note,
    };
  });
  const pending = grants(standing, 'expense.approve')
    ? expensesOf({ data, organization, standing }).filter((row) => row.status === 'pending')
    : [];
  const expenses = newestFirst(pending).map((expense) => {
    const store = data.stores.get(expense.store);
    return {
      id: expense.id,
      title: expense.title,
      store: store ? { name: store.name } : null,
      created_at: expense.created_at,
      amount: expense.amount,
      currency: organization.currency,
      category: data.expenseCategories.get(expense.category)?.name,
      vendor: data.expenseVendors.get(expense.vendor)?.name,
      created_by: person(data, expense.created_by),
      note: expense.notes,
    };
  });
  // Counted after filtering, so 2 returns and 3 expenses give a total of 5.
  return {
    sale_returns: returns,
    expenses,
    counts: { total: returns.length + expenses.length, sale_returns: returns.length, expenses: expenses.length },
  };
}
