import { StatusChip as Chip } from '@/design/lists/area-kit';

/** The colour role of each status. */
export const EXPENSE_STATUS_COLOR = {
  pending: 'warningContainer',
  approved: 'successContainer',
  rejected: 'error',
} as const;

export const StatusChip = ({ status }: { status: string }) => <Chip status={status} map={EXPENSE_STATUS_COLOR} />;
