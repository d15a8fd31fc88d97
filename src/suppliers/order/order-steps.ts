import type { PurchaseOrder, PurchaseOrderStatus } from '@/records/purchase-order';
import { remainingOf } from './order-lines';

export type PurchaseOrderRole = 'buyer' | 'supplier';

type Status = PurchaseOrderStatus;

/** A button of an order: its next status, or another action. */
export type OrderStep = Status | 'ship' | 'invoice' | 'receive' | 'rate';

const NEXT: Record<PurchaseOrderRole, Partial<Record<Status, Status[]>>> = {
  buyer: {
    draft: ['submitted', 'cancelled'],
    submitted: ['cancelled'],
    delivered: ['completed'],
  },
  supplier: {
    submitted: ['approved', 'cancelled'],
    approved: ['preparing', 'cancelled'],
    preparing: ['dispatched', 'cancelled'],
    dispatched: ['delivered'],
  },
};

const RECEIVABLE: Status[] = ['dispatched', 'delivered'];

/** The other actions: who can take them, and in which statuses. */
const OTHER_STEPS: [step: OrderStep, role: PurchaseOrderRole, during: Status[]][] = [
  ['ship', 'supplier', ['approved', 'preparing']],
  ['invoice', 'supplier', ['approved', 'preparing', 'dispatched', 'delivered', 'completed']],
  ['receive', 'buyer', RECEIVABLE],
  ['rate', 'buyer', ['completed']],
];

const LABELS: Partial<Record<OrderStep, string>> = {
  submitted: 'Submit order',
  cancelled: 'Cancel',
  completed: 'Mark completed',
  approved: 'Approve',
  preparing: 'Start preparing',
  dispatched: 'Mark dispatched',
  delivered: 'Mark delivered',
  ship: 'Create shipment',
  invoice: 'Issue invoice',
  receive: 'Receive remaining stock',
  rate: 'Rate supplier',
};

export const purchaseOrderStatusActionLabel = (step: OrderStep) => LABELS[step] ?? '';

/** An organization that orders from itself has both roles. */
export function rolesIn({ buyer, supplier }: PurchaseOrder, orgId: number): PurchaseOrderRole[] {
  const sides = { buyer, supplier };
  return (['buyer', 'supplier'] as const).filter((role) => sides[role].id === orgId);
}

/** The buyer's next statuses come before the supplier's, for an organization with both roles. */
function purchaseOrderNextStatuses(status: Status, roles: PurchaseOrderRole[]): Status[] {
  return roles.map((role) => NEXT[role][status]).find((next) => next !== undefined) ?? [];
}

export const isReceivable = ({ status }: PurchaseOrder) => RECEIVABLE.includes(status);

/** The buttons that an organization sees on an order. The main one is filled. */
export function stepsOf(order: PurchaseOrder, orgId: number): { main?: OrderStep; others: OrderStep[] } {
  const roles = rolesIn(order, orgId);
  const statuses = purchaseOrderNextStatuses(order.status, roles);
  const more = OTHER_STEPS.filter(([, role, during]) => roles.includes(role) && during.includes(order.status));
  const steps = [...statuses, ...more.map(([step]) => step)];
  // A completed order takes no more goods, so receiving comes first.
  const hasGoodsToCome = order.items.some((line) => remainingOf(line) > 0);
  const isReceiveNext = steps.includes('receive') && hasGoodsToCome;
  const main = isReceiveNext ? 'receive' : statuses.find((status) => status !== 'cancelled');
  return { main, others: steps.filter((step) => step !== main) };
}
