import { useLocalSearchParams } from 'expo-router';
import { usePermissions } from '@/core/permissions/use-permissions';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import { WhenLoaded } from '@/pages/when-loaded';
import { useExpense } from '../queries';
import { ExpenseForm } from './expense-form';

/** The "Record" tab: always a new expense, even if the address names one. */
export const ExpenseRecordTab = () => <ExpenseFormPage variant="tab" />;
export const ExpenseFormRoute = () => <ExpenseFormPage variant="stack" />;

function ExpenseFormPage({ variant }: { variant: 'tab' | 'stack' }) {
  const { expenseId } = useLocalSearchParams();
  const id = variant === 'stack' ? routeId(expenseId) : 0;
  const mayEdit = usePermissions().can('update_expenses');
  const expense = useExpense(useSiteContext().orgId ?? 0, id, mayEdit);
  if (!id) return <ExpenseForm isTab={variant === 'tab'} />;
  return (
    <WhenLoaded
      title="Edit expense"
      query={expense}
      missing="Expense not found."
      blocked={!mayEdit && 'You do not have permission to edit expenses.'}
    >
      {(record) => <ExpenseForm expense={record} />}
    </WhenLoaded>
  );
}
