import type { ListInputRow } from '@/forms/list-input';
import type { StoreSettings } from '@/records/store';

export type RuleRow = ListInputRow & { name?: keyof StoreSettings };
type RuleSection = { title: string; rows: (RuleRow | false)[] };

const daysText = (days: number) => (days ? `${days} day(s)` : 'Disabled');

const FINAL_RECEIPT_TEXTS = { never: 'Never', manual: 'Manual', automatic: 'Automatic' };

function qrText({ qr_content_type, receipt_verification_url_configured }: StoreSettings) {
  if (qr_content_type !== 'verification_url') return 'Sale Ref';
  return receipt_verification_url_configured ? 'Verification URL' : 'Verification URL (not configured)';
}

/** The sections of a store's settings. A row without a `value` is a switch. */
export function ruleSections(settings: StoreSettings): RuleSection[] {
  const isByWarranty = settings.return_policy_mode === 'warranty';
  const { allow_sale_returns: takesReturns, receipt_generation_enabled: makesReceipts } = settings;
  return [
    {
      title: 'Sales & Pricing',
      rows: [
        {
          title: 'Enable receipt capturing',
          helperText: 'Enable this if receipt of payment can be captured.',
          name: 'receipt_capture_enabled',
          leftIcon: 'camera-outline',
        },
        settings.receipt_capture_enabled && {
          title: 'Enforce receipt capture',
          helperText: 'Make receipt capturing a must for every sale.',
          name: 'receipt_capture_enforced',
          leftIcon: 'camera-outline',
        },
        {
          title: 'Enforce fix product price',
          helperText: 'Enable this if product price is fixed (not variable).',
          name: 'fix_price_enforced',
          leftIcon: 'logo-usd',
        },
        {
          title: 'Allow product back-order',
          helperText: 'Customer can order for product not yet available.',
          name: 'backorder_allowed',
          leftIcon: 'cart-outline',
        },
        {
          title: 'Reservation hold period',
          helperText:
            'Auto-release undelivered reserved stock after this many days. Disabled means holds never expire automatically.',
          name: 'reservation_hold_days',
          leftIcon: 'timer-outline',
          value: daysText(settings.reservation_hold_days),
        },
        {
          title: 'Allow zero payment',
          helperText: 'Free sales can be made to customers.',
          name: 'zero_payment_allowed',
          leftIcon: 'card-outline',
        },
      ],
    },
    {
      title: 'Returns & Warranty',
      rows: [
        {
          title: 'Accept returns',
          helperText: 'When off, returns, refunds, and exchanges are blocked for everyone at this store.',
          name: 'allow_sale_returns',
          leftIcon: 'return-down-back-outline',
        },
        takesReturns && {
          title: 'Return eligibility mode',
          helperText: 'Choose whether returns follow a fixed day window or product warranty.',
          name: 'return_policy_mode',
          leftIcon: 'swap-horizontal-outline',
          value: isByWarranty ? 'Warranty period' : 'Return window',
        },
        takesReturns &&
          (isByWarranty
            ? {
                title: 'Warranty source',
                helperText:
                  'Warranty days are set on each product. Products without warranty cannot be returned by cashiers.',
                leftIcon: 'shield-checkmark-outline',
                value: 'Per product',
              }
            : {
                title: 'Return window',
                helperText:
                  'Days after delivery that customers can return without manager override. 0 disables cashier returns.',
                name: 'return_window_days',
                leftIcon: 'calendar-outline',
                value: daysText(settings.return_window_days),
              }),
        takesReturns && {
          title: 'Return approval',
          helperText:
            'Automatic completes eligible returns immediately. Manual creates a pending return for manager approval.',
          name: 'return_approval_mode',
          leftIcon: 'checkmark-done-outline',
          value: settings.return_approval_mode === 'manual' ? 'Manual approval' : 'Automatic',
        },
      ],
    },
    {
      title: 'Receipt Documents',
      rows: [
        {
          title: 'Enable receipt generation',
          helperText: 'Generate receipt, payment slip, delivery slip and final receipt metadata.',
          name: 'receipt_generation_enabled',
          leftIcon: 'document-text-outline',
        },
        makesReceipts && {
          title: 'Enable QR on generated documents',
          helperText:
            'Add a QR code for staff sale lookup or customer receipt verification, depending on the selected QR content type.',
          name: 'receipt_qr_enabled',
          leftIcon: 'qr-code-outline',
        },
        makesReceipts &&
          settings.receipt_qr_enabled && {
            title: 'QR content type',
            helperText: settings.receipt_verification_url_configured
              ? 'Sale Ref is for authenticated staff scanning. Verification URL gives customers a public, privacy-safe receipt verification link.'
              : 'Sale Ref is available for authenticated staff scanning. Customer verification requires an organization-level verification URL.',
            name: 'qr_content_type',
            leftIcon: 'qr-code-outline',
            value: qrText(settings),
          },
        makesReceipts && {
          title: 'Final receipt mode',
          helperText: 'Choose when final receipt is generated.',
          name: 'final_receipt_mode',
          leftIcon: 'receipt-outline',
          value: FINAL_RECEIPT_TEXTS[settings.final_receipt_mode] ?? 'Manual',
        },
      ],
    },
    {
      title: 'Activity Tracking',
      rows: [
        {
          title: 'Track store activities',
          helperText: 'Enable activity logging for this store.',
          name: 'track_all_activities',
          leftIcon: 'pulse',
        },
        {
          title: 'Track inventory adjustments',
          helperText: 'Log manual stock changes and inventory edits.',
          name: 'track_inventory_adjustments',
          leftIcon: 'archive-outline',
        },
      ],
    },
    {
      title: 'Notifications',
      rows: [
        {
          title: 'Notify on pending sales',
          helperText: 'Send alerts when new pending sales are recorded.',
          name: 'notify_on_pending_sales',
          leftIcon: 'notifications-outline',
        },
        {
          title: 'Notify on new customer',
          helperText: 'Send alerts when a new customer is created.',
          name: 'notify_on_new_customer',
          leftIcon: 'person-add-outline',
        },
        {
          title: 'Notify daily close report',
          helperText: 'Send daily close report email for this store.',
          name: 'notify_daily_close_report',
          leftIcon: 'mail-outline',
        },
      ],
    },
    {
      title: 'Customer Features',
      rows: [
        {
          title: 'Enable customer profiling',
          helperText: 'Allow customer behavior tracking and profiling in this store.',
          name: 'customer_tracking_enabled',
          leftIcon: 'stats-chart-outline',
        },
      ],
    },
  ];
}
