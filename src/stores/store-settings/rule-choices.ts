import type { IonGlyphName } from '@/design/pictures/glyph';
import type { Choice } from '@/forms/choice-sheet';
import type { StoreSettings } from '@/records/store';

export type ChoiceName =
  | 'reservation_hold_days'
  | 'return_policy_mode'
  | 'return_window_days'
  | 'return_approval_mode'
  | 'final_receipt_mode'
  | 'qr_content_type';

type RuleChoices = { [Name in ChoiceName]: { title: string; choices: Choice<StoreSettings[Name]>[] } };

const dayChoices = (icon: IonGlyphName, never: string, after: (days: number) => string): Choice<number>[] => [
  { value: 0, label: 'Disabled', description: never, icon: 'close-circle-outline' },
  ...[3, 7, 14, 30].map((days) => ({ value: days, label: `${days} days`, description: after(days), icon })),
];

/** The rules with more than two values, each with the title and choices of its window. */
export const ruleChoices = ({ receipt_verification_url_configured: hasAddress }: StoreSettings): RuleChoices => ({
  reservation_hold_days: {
    title: 'Reservation Hold Period',
    choices: dayChoices(
      'timer-outline',
      'Never auto-release reserved stock.',
      (days) => `Release holds older than ${days} days.`,
    ),
  },
  return_policy_mode: {
    title: 'Return Eligibility Mode',
    choices: [
      {
        value: 'return_window',
        label: 'Return window',
        description: 'Allow returns within a fixed number of days after delivery.',
        icon: 'calendar-outline',
      },
      {
        value: 'warranty',
        label: 'Warranty period',
        description: 'Allow returns within each product warranty period.',
        icon: 'shield-checkmark-outline',
      },
    ],
  },
  return_window_days: {
    title: 'Return Window',
    choices: dayChoices(
      'calendar-outline',
      'Cashiers cannot return; managers can still override.',
      (days) => `Returns allowed within ${days} days of delivery.`,
    ),
  },
  return_approval_mode: {
    title: 'Return Approval',
    choices: [
      {
        value: 'auto',
        label: 'Automatic',
        description: 'Eligible returns complete immediately (inventory + refund).',
        icon: 'flash-outline',
      },
      {
        value: 'manual',
        label: 'Manual approval',
        description: 'Cashiers submit pending returns; managers approve.',
        icon: 'hand-right-outline',
      },
    ],
  },
  final_receipt_mode: {
    title: 'Final Receipt Mode',
    choices: [
      {
        value: 'never',
        label: 'Never',
        description: 'Do not generate final receipts.',
        icon: 'close-circle-outline',
      },
      {
        value: 'manual',
        label: 'Manual',
        description: 'Generate final receipt only when user requests.',
        icon: 'hand-right-outline',
      },
      {
        value: 'automatic',
        label: 'Automatic',
        description: 'Auto-generate final receipt when sale completes.',
        icon: 'flash-outline',
      },
    ],
  },
  qr_content_type: {
    title: 'QR Content Type',
    choices: [
      {
        value: 'sale_ref',
        label: 'Sale Reference',
        description: 'Encode only sale reference in QR.',
        icon: 'pricetag-outline',
      },
      {
        value: 'verification_url',
        label: 'Verification URL',
        description: hasAddress
          ? 'Encode a verification link in QR.'
          : 'Unavailable until the organization verification URL is configured.',
        icon: 'link-outline',
      },
    ],
  },
});
