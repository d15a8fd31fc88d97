import type { QueryKey } from '@tanstack/react-query';
import { useGatedPages, useGatedQuery, useWrite } from '@/core/query-hooks';
import type { ExpenseFilters, ExpensePayload } from '@/records/expense';
import { expenseApi } from './api';

const keyOf = (orgId: number, ...rest: unknown[]): QueryKey => ['organizations', orgId, ...rest];
const expensesKey = (orgId: number, ...rest: unknown[]) => keyOf(orgId, 'expenses', ...rest);

export const useExpenses = (orgId: number, filters: ExpenseFilters, limit = 20, enabled = true) =>
  useGatedPages({
    queryKey: expensesKey(orgId, 'infinite', filters, limit),
    fetchPage: (page, signal) => expenseApi.listExpenses(orgId, page, limit, filters, signal),
    keepWithin: expensesKey(orgId, 'infinite'),
    enabled: orgId && enabled,
  });

export const useExpense = (orgId: number, expenseId: number, enabled = true) =>
  useGatedQuery({
    queryKey: expensesKey(orgId, expenseId),
    queryFn: () => expenseApi.getExpense(orgId, expenseId),
    enabled: orgId && expenseId && enabled,
  });

type StoreId = number | null;

export const useExpenseDashboard = (orgId: number, storeId?: StoreId, enabled = true) =>
  useGatedQuery({
    queryKey: expensesKey(orgId, 'dashboard', storeId),
    queryFn: () => expenseApi.dashboard(orgId, storeId),
    enabled: orgId && enabled,
  });

export const useExpenseTrend = (orgId: number, months = 6, storeId?: StoreId, enabled = true) =>
  useGatedQuery({
    queryKey: expensesKey(orgId, 'trend', months, storeId),
    queryFn: () => expenseApi.trend(orgId, months, storeId),
    enabled: orgId && enabled,
  });

export const useExpenseBreakdown = (orgId: number, storeId?: StoreId, enabled = true) =>
  useGatedQuery({
    queryKey: expensesKey(orgId, 'breakdown', storeId),
    queryFn: () => expenseApi.breakdown(orgId, storeId),
    enabled: orgId && enabled,
  });

export const useExpenseInsights = (orgId: number, storeId?: StoreId, enabled = true) =>
  useGatedQuery({
    queryKey: expensesKey(orgId, 'insights', storeId),
    queryFn: () => expenseApi.insights(orgId, storeId),
    enabled: orgId && enabled,
  });

const besideExpenses = (orgId: number) => [keyOf(orgId, 'approvals'), keyOf(orgId, 'expense-budgets')];
const staleAfterExpense = (orgId: number) => [expensesKey(orgId), ...besideExpenses(orgId)];

export const useCreateExpense = (orgId: number) =>
  useWrite({
    send: (expense: ExpensePayload) => expenseApi.createExpense(orgId, expense),
    stale: staleAfterExpense(orgId),
  });

export const useUpdateExpense = (orgId: number) =>
  useWrite({
    send: ({ expenseId, payload }: { expenseId: number; payload: ExpensePayload }) =>
      expenseApi.updateExpense(orgId, expenseId, payload),
    stale: staleAfterExpense(orgId),
    doubtful: staleAfterExpense(orgId),
  });

/** All but the single expenses: the page of the one that is gone would ask for it again, and report that it is gone. */
const lists = (orgId: number) => [
  expensesKey(orgId, 'infinite'),
  expensesKey(orgId, 'dashboard'),
  expensesKey(orgId, 'trend'),
  expensesKey(orgId, 'breakdown'),
  expensesKey(orgId, 'insights'),
];

export const useDeleteExpense = (orgId: number) =>
  useWrite({
    send: (expenseId: number) => expenseApi.deleteExpense(orgId, expenseId),
    stale: (_, result) =>
      result === undefined ? staleAfterExpense(orgId) : [...lists(orgId), ...besideExpenses(orgId)],
    doubtful: staleAfterExpense(orgId),
    patch: (cache, _, expenseId) =>
      cache.invalidateQueries({ queryKey: expensesKey(orgId, expenseId), refetchType: 'none' }),
  });

type Decision = { expenseId: number; notes?: string };

/** Somebody else may have decided already, so that a refusal too is a reason to look again. */
const useDecision = (orgId: number, send: (orgId: number, expenseId: number, notes?: string) => Promise<unknown>) =>
  useWrite({
    send: ({ expenseId, notes }: Decision) => send(orgId, expenseId, notes),
    stale: staleAfterExpense(orgId),
    doubtful: staleAfterExpense(orgId),
  });

export const useApproveExpense = (orgId: number) => useDecision(orgId, expenseApi.approveExpense);
export const useRejectExpense = (orgId: number) => useDecision(orgId, expenseApi.rejectExpense);
