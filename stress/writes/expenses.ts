/*
 * Describes the writes an owner makes on the pages of expenses, as data that play.ts acts out,
 * with a backend created for each run. A run takes a first count from done, opens the page,
 * carries out enter and then presses the buttons that send the call. Only a call that matches the
 * pattern meets the trouble of the condition. Entries with a record are also played in stories
 * where others add to or correct what was made; entries with isChange may end early, once the
 * change is made and its button is gone.
 */
import { ExpenseDetailPage } from '@/expenses/detail/expense-detail-page';
import { ExpenseFormRoute } from '@/expenses/form/expense-form-page';
import { ExpenseBudgetsPage } from '@/expenses/setup/budgets-page';
import { ExpenseCategoriesPage } from '@/expenses/setup/categories-page';
import { RecurringExpensesPage } from '@/expenses/setup/recurring-page';
import { ExpenseVendorsPage } from '@/expenses/setup/vendors-page';
import { OrganizationApprovalsPage } from '@/organizations/approvals/approvals-page';
import type { Write } from './play';

/**
 * An entry without a record gets the nine basic conditions from conditionsOf. One with a record
 * gets thirteen here: three stories, since in, corrected and other are all given, and the move to
 * another business, since an owner enters it.
 */
export const expenses: Write[] = [
  {
    name: 'an expense',
    as: 'owner',
    page: ExpenseFormRoute,
    // Runs again after a restart, or when the button that sends has gone with its window, so it
    // has to work from a page that has just opened.
    enter: async ({ type, press }) => {
      await type('Title', 'Diesel');
      await type('Amount', '1250.50');
      await press('Category');
      await press('Transport');
    },
    press: ['Record expense'],
    call: /^POST .*\/expenses\/$/,
    // Two quick taps that made two expenses would give 2 where 1 is expected. The correction to
    // 125.5 has to differ from the 1250.50 entered: when a colleague makes one like it, theirs is
    // corrected, and the user's own must still hold the amount entered.
    done: ({ expenses }) => expenses.filter(({ title }) => title === 'Diesel').length,
    record: { in: 'expenses', corrected: { amount: 125.5 }, other: { Title: 'Lunch' } },
  },
  {
    name: 'an expense is changed',
    as: 'owner',
    page: ExpenseFormRoute,
    // Looked up by title after prepare and before the page opens. Without such an expense the id
    // is undefined.
    params: ({ expenses }) => ({ expenseId: expenses.find(({ title }) => title === 'Paper bags')?.id }),
    enter: ({ type }) => type('Enter notes about the expense', 'Two bundles'),
    press: ['Save changes'],
    call: /^PATCH .*\/expenses\/\d+\/$/,
    // Counts rows and not calls, so the same note saved twice still gives 1. Had the expense held
    // this note before, the count would not rise.
    done: ({ expenses }) => expenses.filter(({ notes }) => notes === 'Two bundles').length,
    isChange: true,
  },
  {
    name: 'an expense is approved in the list of approvals',
    as: 'owner',
    page: OrganizationApprovalsPage,
    enter: ({ openTab }) => openTab('expenses'),
    press: ['Approve Paper bags'],
    call: /^POST .*\/approve\/$/,
    // Expenses approved from the start drop out: with 3 before and 4 after, the result is 1.
    done: ({ expenses }) => expenses.filter(({ status }) => status === 'approved').length,
    isChange: true,
  },
  {
    name: 'an expense is rejected on its page',
    as: 'owner',
    page: ExpenseDetailPage,
    params: ({ expenses }) => ({ expenseId: expenses.find(({ title }) => title === 'Paper bags')?.id }),
    // Reject is pressed here to reach the field for the reason, and once more from press to send
    // it.
    enter: async ({ press, type }) => {
      await press('Reject');
      await type('Rejection reason', 'Too dear');
    },
    press: ['Reject'],
    call: /^POST .*\/reject\/$/,
    done: ({ expenses }) => expenses.filter(({ status }) => status === 'rejected').length,
    isChange: true,
  },
  {
    name: 'an expense is deleted',
    as: 'owner',
    page: ExpenseDetailPage,
    params: ({ expenses }) => ({ expenseId: expenses.find(({ title }) => title === 'Paper bags')?.id }),
    press: ['Delete expense', 'Delete'],
    call: /^DELETE .*\/expenses\/\d+\/$/,
    // Negated so that a removal counts upward: 5 expenses give -5, the 4 that are left give -4,
    // and -4 less -5 is 1.
    done: ({ expenses }) => -expenses.all().length,
    isChange: true,
  },
  {
    name: 'a category of expenses',
    as: 'owner',
    page: ExpenseCategoriesPage,
    enter: async ({ type, press }) => {
      await press('Add new category');
      await type('Category name', 'Tea');
    },
    press: ['Save category'],
    call: /^POST \/expense-categories\/$/,
    // Counts categories of whatever name. The correction is to a description, which enter does not
    // fill in: where the app says that the category is there already, playStory fails if the body
    // sent names that field.
    done: ({ expenseCategories }) => expenseCategories.all().length,
    record: {
      in: 'expenseCategories',
      corrected: { description: 'Also coffee' },
      other: { 'Category name': 'Coffee' },
    },
  },
  {
    name: 'a vendor',
    as: 'owner',
    page: ExpenseVendorsPage,
    enter: async ({ type, press }) => {
      await press('Add new vendor');
      await type('Vendor name', 'Ikeja Water');
    },
    press: ['Save vendor'],
    call: /^POST \/expense-vendors\/$/,
    done: ({ expenseVendors }) => expenseVendors.all().length,
    record: { in: 'expenseVendors', corrected: { phone: '08031200117' }, other: { 'Vendor name': 'Ikeja Ice' } },
  },
  {
    name: 'a vendor is changed',
    as: 'owner',
    page: ExpenseVendorsPage,
    enter: async ({ type, press }) => {
      await press('Edit Swift Riders');
      await type('Address', '12 Allen Avenue');
    },
    press: ['Save vendor'],
    call: /^PATCH \/expense-vendors\/\d+\/$/,
    done: ({ expenseVendors }) => expenseVendors.filter(({ address }) => address === '12 Allen Avenue').length,
    isChange: true,
  },
  {
    name: 'a budget is deleted',
    as: 'owner',
    page: ExpenseBudgetsPage,
    press: ['Delete Transport', 'Delete'],
    call: /^DELETE \/expense-budgets\/\d+\/$/,
    done: ({ expenseBudgets }) => -expenseBudgets.all().length,
    isChange: true,
  },
  {
    name: 'a budget',
    as: 'owner',
    page: ExpenseBudgetsPage,
    // The patterns match how a label begins, so what follows "Store scope" or "Category" may vary.
    enter: async ({ type, press }) => {
      await press('Add new budget');
      await press(/^Store scope/);
      await press('Organization-wide');
      await press(/^Category/);
      await press('Rent');
      await type('Budget amount', '500000');
    },
    press: ['Save budget'],
    call: /^POST \/expense-budgets\/$/,
    // In the story where something else is entered, only the amount is typed anew, and 700000 has
    // to occur in the second budget, while the first keeps its 500000.
    done: ({ expenseBudgets }) => expenseBudgets.all().length,
    record: { in: 'expenseBudgets', corrected: { amount: 50_000 }, other: { 'Budget amount': '700000' } },
  },
  {
    name: 'a recurring expense',
    as: 'owner',
    page: RecurringExpensesPage,
    // "Organization wide" has no hyphen here, unlike the choice in the form for budgets.
    enter: async ({ type, press }) => {
      await press('Add recurring template');
      await type('Template Title', 'Night watch');
      await type('Amount', '20000');
      await press(/^Category/);
      await press('Rent');
      await press(/^Vendor/);
      await press('Swift Riders');
      await press('Select store');
      await press('Organization wide');
    },
    press: ['Save template'],
    call: /^POST \/recurring-expenses\/$/,
    done: ({ recurringExpenses }) => recurringExpenses.all().length,
    record: { in: 'recurringExpenses', corrected: { amount: 2000 }, other: { 'Template Title': 'Day watch' } },
  },
];
