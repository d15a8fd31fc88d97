import { capitalize } from '@/core/formats/text';
import type { ThemeColors } from '@/design/theme/theme';
import type { SaleStatus } from '@/records/sale';
import type { PaymentMethod } from '@/records/sale-requests';

/** The labels of a sale's status. */
export const statusMap: Record<SaleStatus, string> = {
  active: 'Active',
  completed: 'Completed',
  cancelled: 'Cancelled',
  reversed: 'Reversed',
  partial_reversed: 'Partial reversed',
};

type ColorRole = Exclude<keyof ThemeColors, 'elevation'>;

/** The colour of a chip for the status of a sale, its payment, its delivery or one of its records. */
export const statusColorMap: Record<string, ColorRole> = {
  paid: 'successContainer',
  unpaid: 'errorContainer',
  partial: 'secondaryContainer',
  partial_delivery: 'secondaryContainer',
  delivered: 'successContainer',
  completed: 'successContainer',
  cancelled: 'warningContainer',
  active: 'secondaryContainer',
  reversed: 'error',
  returned: 'error',
  partial_returned: 'error',
  partial_reversed: 'error',
  partial_refunded: 'error',
  refunded: 'error',
};

export const STATUS_TABS = ['all', 'completed', 'active', 'reversed'] as const;
export const PAYMENT_METHODS: readonly PaymentMethod[] = ['cash', 'transfer', 'card', 'other'];
export const PAYMENT_METHOD_OPTIONS = PAYMENT_METHODS.map((value) => ({ value, label: capitalize(value) }));

const FILTER_TITLES: Record<string, string> = { store: 'Store sales history', user: 'Member sales history' };

/** The title of a sales history by its scope. */
export const getFilterTitle = (scope: string) => FILTER_TITLES[scope] ?? 'Sales history';
