import type { MemberCall } from '../core/route';
import { notifyLeaders } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { person } from '../users/person';
import type { ExpenseRow } from './rows';

type Spent = Omit<ExpenseRow, 'id' | 'organization' | 'status' | 'created_by' | 'approved_by' | 'created_at'>;

/** Records an expense. It waits for approval if the business requires that. */
export function recordExpense(call: MemberCall, spent: Spent): ExpenseRow {
  const { data, organization, user, now } = call;
  const row = data.expenses.insert({
    ...spent,
    organization: organization.id,
    status: organization.settings.require_expense_approval ? 'pending' : 'approved',
    created_by: user.id,
    approved_by: null,
    created_at: now,
  });
  logActivity(call, 'create', `Recorded the expense ${row.title}`, row.store);
  if (row.status === 'pending') {
    notifyLeaders(call, {
      type: 'expense.pending',
      title: 'An expense waits for approval',
      body: `${person(data, user.id)?.full_name} recorded ${row.title}.`,
      payload: {
        route: '/org/manager/expenses/[expenseId]',
        params: { expenseId: row.id, ...(row.store && { storeId: row.store }) },
      },
    });
  }
  return row;
}
