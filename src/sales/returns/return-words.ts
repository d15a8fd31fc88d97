import type { ReturnCondition, ReturnReason } from '@/records/sale-requests';

export const RETURN_CONDITIONS: { value: ReturnCondition; label: string; name: string }[] = [
  { value: 'new', label: 'New', name: 'New' },
  { value: 'used', label: 'Used but sellable now', name: 'Used' },
  { value: 'damaged', label: 'Unsellable now (damaged, expired, etc.)', name: 'Unsellable' },
];

export const RETURN_REASONS: { value: ReturnReason; label: string }[] = [
  { value: 'damaged', label: 'Damaged' },
  { value: 'expired', label: 'Expired' },
  { value: 'wrong_item', label: 'Wrong item' },
  { value: 'dissatisfaction', label: 'Dissatisfaction' },
  { value: 'mixed', label: 'Mixed reasons' },
  { value: 'other', label: 'Other' },
];

/** The reasons that need a note, with the hint of its field. */
export const NOTE_HINTS: Partial<Record<ReturnReason, string>> = {
  mixed: 'Specify reasons, separate each reason with a semi-colon ";"',
  other:
    'In a few words, specify return reasons pertaining to this item. Separate more than one reasons with a semi-colon ";"',
};

/** The labels of the wizard for the status of a sale, its payment and its delivery. */
export const RETURN_STATUS: Record<string, string> = {
  active: 'Active',
  completed: 'Completed',
  delivered: 'Delivered',
  partial_delivery: 'Partial delivered',
  partial_returned: 'Partial returned',
  returned: 'Returned',
  reversed: 'Reversed',
  partial_reversed: 'Partial reversed',
  reserved: 'Reserved',
  paid: 'Fully paid',
  partial: 'Partial paid',
  partial_refunded: 'Partial refunded',
  unpaid: 'Unpaid',
  free: 'Free',
};

/** The title of a return without units. */
export const REFUND_ALONE = 'Refund without goods';

/** The messages after a manager's decision. */
export const RETURN_DECISIONS = {
  approve: {
    done: { title: 'Return approved', message: 'Inventory and refund updates applied.' },
    failed: { title: 'Approval failed', message: 'Could not approve return.' },
  },
  reject: {
    done: { title: 'Return rejected', message: 'The pending return was rejected.' },
    failed: { title: 'Reject failed', message: 'Could not reject return.' },
  },
};
