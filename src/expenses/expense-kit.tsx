import { StatusChip } from '@/design/texts/status-chip';

/** The colour role of each status. */
const EXPENSE_STATUS_COLOR = {
  pending: 'warningContainer',
  approved: 'successContainer',
  rejected: 'error',
} as const;

export const ExpenseStatusChip = ({ status }: { status: string }) => (
  <StatusChip status={status} map={EXPENSE_STATUS_COLOR} />
);
