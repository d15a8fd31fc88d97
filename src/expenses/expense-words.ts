/** The messages after an expense is approved or rejected, or could not be. */
export const EXPENSE_DECISIONS = {
  approve: {
    done: { title: 'Expense approved', message: 'Expense marked as approved.' },
    failed: { title: 'Approval failed', message: 'Could not approve expense.' },
  },
  reject: {
    done: { title: 'Expense rejected', message: 'Expense was rejected.' },
    failed: { title: 'Reject failed', message: 'Could not reject expense.' },
  },
};
