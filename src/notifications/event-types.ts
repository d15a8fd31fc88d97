/*
 * Holds the known event types and turns type strings and times into display text. Both label
 * functions split a type at its dots and pass the parts through the same helpers, so for a dotted
 * type the long label is the short one behind the capitalised first part.
 */
import { readTime } from '@/core/formats/calendar-day';

/** The events that users can switch on and off. */
export const NOTIFICATION_TYPE_GROUPS = {
  Sales: ['sale.created', 'sale.completed', 'sale.pending', 'sale.canceled', 'sale.returned'],
  Payments: ['payment.succeeded', 'payment.failed', 'payment.pending', 'payment.refund_issued'],
  Inventory: [
    'low_stock',
    'inventory.low_stock',
    'inventory.out_of_stock',
    'inventory.restocked',
    'inventory.adjusted',
  ],
  Members: ['member.invited', 'member.invite_accepted', 'member.removed'],
  'Roles & Permissions': ['role.created', 'role.updated', 'permissions.updated'],
  Products: ['product.created', 'product.updated', 'product.deleted', 'variant.updated', 'price.updated'],
  Cart: ['cart.abandoned'],
  'Auth & Security': ['auth.new_login', 'auth.suspicious_login', 'password.changed', 'session.revoked'],
  'Sync & Webhooks': ['sync.started', 'sync.failed', 'sync.recovered', 'webhook.failed'],
  System: ['system.announcement'],
  Wallet: [
    'wallet.credited',
    'wallet.debited',
    'wallet.withdrawal.requested',
    'wallet.withdrawal.approved',
    'wallet.withdrawal.paid',
    'wallet.withdrawal.rejected',
    'wallet.withdrawal.failed',
    'wallet.frozen',
    'wallet.unfrozen',
  ],
};

/** The choices of the inbox's filter. */
export const NOTIFICATION_FILTER_TYPES = [
  'sale.created',
  'sale.completed',
  'payment.succeeded',
  'payment.failed',
  'low_stock',
  'inventory.low_stock',
  'inventory.out_of_stock',
  'member.invite_accepted',
  'auth.suspicious_login',
  'system.announcement',
];

const capitals = (text: string) => text.replace(/\b\w/g, (letter) => letter.toUpperCase());
/**
 * Underscores go first because \b finds no word boundary at them: capitals alone would turn
 * "low_stock" into "Low_stock".
 */
const spaced = (text: string) => capitals(text.replaceAll('_', ' '));

/** "inventory.low_stock" is "Inventory: Low Stock". */
export function toReadableLabel(type: string): string {
  const [head = '', ...rest] = type.split('.');
  // "wallet.withdrawal.paid" leaves "withdrawal" and "paid" as the rest, which gives "Wallet:
  // Withdrawal Paid". Without a dot the whole type is the label.
  return rest.length ? `${capitals(head)}: ${spaced(rest.join(' '))}` : spaced(type);
}

/** "inventory.low_stock" is "Low Stock". */
export function toShortLabel(type: string): string {
  const [, ...rest] = type.split('.');
  return spaced(rest.length ? rest.join(' ') : type);
}

/**
 * The const assertion keeps the literal types that the options of toLocaleString ask for.
 */
const DATE = { dateStyle: 'medium', timeStyle: 'short' } as const;

/**
 * A time that readTime gives nothing for becomes an empty string. The undefined locale means the
 * default of the device.
 */
export const toDisplayDate = (time: string) => readTime(time)?.toLocaleString(undefined, DATE) ?? '';
