import type { OrganizationApprovals } from '@/records/organization';
import { grants } from '../core/access';
import { newestFirst } from '../core/lists';
import type { MemberCall } from '../core/route';
import { salesOf } from '../sales/figures';
import { person } from '../users/person';

/** The returns and expenses that wait for a decision that the caller may take. */
export function pendingApprovals({ data, organization, standing }: MemberCall): OrganizationApprovals {
  const sales = grants(standing, 'sale.return.approve') ? salesOf(data, standing.stores) : [];
  const returns = sales.flatMap((sale) =>
    sale.records.flatMap((record) =>
      record.record_type === 'return' && record.status === 'pending'
        ? [
            {
              id: record.id,
              sale: { id: sale.id, title: sale.title, sale_ref: sale.sale_ref },
              store: { id: sale.store, name: data.stores.get(sale.store)?.name ?? '' },
              created_at: record.created_at,
              quantity: record.quantity,
              return_conditions: record.return_conditions,
              created_by: person(data, sale.sold_by),
              note: record.note,
            },
          ]
        : [],
    ),
  );
  const pending = grants(standing, 'expense.approve')
    ? data.expenses.filter((row) => row.organization === organization.id && row.status === 'pending')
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
  return {
    sale_returns: returns,
    expenses,
    counts: { total: returns.length + expenses.length, sale_returns: returns.length, expenses: expenses.length },
  };
}
