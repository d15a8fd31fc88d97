import { useGatedQuery } from '@/core/query-hooks';
import { useSiteContext } from '@/core/session/site-context';
import { useWrite } from '@/core/use-write';
import { orgKeys } from '@/organizations/queries';
import { expenseApi } from './api';
import { expenseKeys, type SetupKind } from './queries';

/** Reads records of the current organization, which the request's headers name. */
function useSetup<Data>([kind, ...of]: [SetupKind, ...unknown[]], queryFn: () => Promise<Data>, enabled: boolean) {
  const { orgId } = useSiteContext();
  return useGatedQuery({
    staleTime: 0,
    queryKey: expenseKeys.setup(orgId, kind, ...of),
    queryFn,
    // Keeps the last results on screen while a new search loads.
    keepWithin: expenseKeys.setup(orgId, kind),
    enabled: orgId && enabled,
  });
}

export const useExpenseCategories = (enabled = true) =>
  useSetup(['expense-categories'], expenseApi.listCategories, enabled);
export const useExpenseVendors = (search?: string, enabled = true) =>
  useSetup(['expense-vendors', search], () => expenseApi.listVendors(search), enabled);
export const useRecurringExpenses = (enabled = true) =>
  useSetup(['recurring-expenses'], expenseApi.listRecurring, enabled);
export const useDueRecurringReminders = (days = 3, enabled = true) =>
  useSetup(['recurring-expenses', 'due-reminders', days], () => expenseApi.dueRecurringReminders(days), enabled);
export const useExpenseBudgets = (filters?: { store_id?: number; period?: string }, enabled = true) =>
  useSetup(['expense-budgets', filters], () => expenseApi.listBudgets(filters), enabled);

function useSetupWrite<Input, Result>(kind: SetupKind, send: (input: Input) => Promise<Result>) {
  const { orgId } = useSiteContext();
  const stale = [expenseKeys.setup(orgId, kind), orgKeys.insights(orgId)];
  // Expenses, budgets and templates show the names of categories and vendors.
  if (kind === 'expense-categories' || kind === 'expense-vendors') {
    stale.push(
      expenseKeys.all(orgId),
      expenseKeys.setup(orgId, 'expense-budgets'),
      expenseKeys.setup(orgId, 'recurring-expenses'),
    );
  }
  return useWrite({ send, stale });
}

const change =
  <Draft, Result>(update: (id: number, draft: Draft) => Promise<Result>) =>
  ({ id, payload }: { id: number; payload: Draft }) =>
    update(id, payload);

export const useCreateExpenseCategory = () => useSetupWrite('expense-categories', expenseApi.createCategory);
export const useUpdateExpenseCategory = () => useSetupWrite('expense-categories', change(expenseApi.updateCategory));
export const useDeleteExpenseCategory = () => useSetupWrite('expense-categories', expenseApi.deleteCategory);

export const useCreateExpenseVendor = () => useSetupWrite('expense-vendors', expenseApi.createVendor);
export const useUpdateExpenseVendor = () => useSetupWrite('expense-vendors', change(expenseApi.updateVendor));
export const useDeleteExpenseVendor = () => useSetupWrite('expense-vendors', expenseApi.deleteVendor);

export const useCreateRecurringExpense = () => useSetupWrite('recurring-expenses', expenseApi.createRecurring);
export const useUpdateRecurringExpense = () => useSetupWrite('recurring-expenses', change(expenseApi.updateRecurring));
export const useDeleteRecurringExpense = () => useSetupWrite('recurring-expenses', expenseApi.deleteRecurring);

export const useCreateExpenseBudget = () => useSetupWrite('expense-budgets', expenseApi.createBudget);
export const useUpdateExpenseBudget = () => useSetupWrite('expense-budgets', change(expenseApi.updateBudget));
export const useDeleteExpenseBudget = () => useSetupWrite('expense-budgets', expenseApi.deleteBudget);
