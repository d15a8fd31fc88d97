import type { Question } from '@/core/alerts/confirm';
import { aliasDate } from '@/core/formats/dates';
import { counted } from '@/core/formats/text';
import type { PurchaseOrder, PurchaseOrderStatus } from '@/records/purchase-order';
import { figuresOf, lineOf, quantityIn, remainingOf } from './order-lines';
import type { Arrival, OpenArrival } from './receive-keys';

/** What an organization is to an order. Ordering from itself, it is both. */
export type PurchaseOrderRole = 'buyer' | 'supplier';

type Status = PurchaseOrderStatus;

/** What can be done with an order: to bring it into a status, or something beside. */
export type OrderStep = Status | 'ship' | 'invoice' | 'receive' | 'correct' | 'rate';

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

/** The other steps: who takes them, and while the order is what. */
const BESIDE: [step: OrderStep, role: PurchaseOrderRole, during: Status[]][] = [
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
  correct: 'Correct it',
  rate: 'Rate supplier',
};

export const purchaseOrderStatusActionLabel = (step: OrderStep) => LABELS[step] ?? '';

export function rolesIn({ buyer, supplier }: PurchaseOrder, orgId: number): PurchaseOrderRole[] {
  const sides = { buyer, supplier };
  return (['buyer', 'supplier'] as const).filter((role) => sides[role].id === orgId);
}

/** Where somebody may bring an order from here. Whoever is on both sides acts as the buyer first. */
export function purchaseOrderNextStatuses(status: Status, roles: PurchaseOrderRole[]): Status[] {
  return roles.map((role) => NEXT[role][status]).find((next) => next !== undefined) ?? [];
}

export const isReceivable = ({ status }: PurchaseOrder) => RECEIVABLE.includes(status);

type Steps = { main?: OrderStep; others: OrderStep[] };

/** Everything that somebody in these roles can do with an order now, and which of it comes next. */
export function stepsOf(order: PurchaseOrder, roles: PurchaseOrderRole[], isUnanswered = false): Steps {
  const statuses = purchaseOrderNextStatuses(order.status, roles);
  const beside = BESIDE.filter(([, role, during]) => roles.includes(role) && during.includes(order.status));
  const steps = [...statuses, ...beside.map(([step]) => step)];
  // A completed order takes no more goods, so they come first.
  const isAwaited = steps.includes('receive') && order.items.some((line) => remainingOf(line) > 0);
  const isToReceive = isAwaited || (isUnanswered && roles.includes('buyer'));
  const main = isToReceive ? 'receive' : statuses.find((status) => status !== 'cancelled');
  return { main, others: steps.filter((step) => step !== main) };
}

/** Whom the order waits for, where it is not the turn of somebody in these roles. */
export function waitsFor(order: PurchaseOrder, own: PurchaseOrderRole[]): string | undefined {
  if (stepsOf(order, own).main) return undefined;
  const next = (['buyer', 'supplier'] as const).find(
    (role) => !own.includes(role) && purchaseOrderNextStatuses(order.status, [role]).some((to) => to !== 'cancelled'),
  );
  return next && order[next].name;
}

/**
 * Of a long order, most boxes stand below the edge of the screen, filled in with all that is still to come. An emptied one
 * means the same, and looks like none.
 */
export function questionOnRest(rest: PurchaseOrder['items'], onlyEntered?: () => void): Question {
  const named = rest.map((line) => `${line.title}: ${remainingOf(line)}`);
  return {
    title: 'Has all of this come?',
    message: `These boxes mean all that is still to come:\n\n${named.join('\n')}`,
    confirmLabel: 'Receive all',
    cancelLabel: 'No',
    other: onlyEntered && { label: 'Without these', onPress: onlyEntered },
  };
}

const inLines = (order: PurchaseOrder, some: Arrival[]) =>
  some.map(({ item_id, quantity }) => `${lineOf(order, item_id)?.title}: ${quantity}`).join('\n');

const timeOf = (sent: OpenArrival[]) => aliasDate(Math.min(...sent.map(({ sentAt }) => sentAt)), true);

const sinceThen = (order: PurchaseOrder, sent: OpenArrival[], came: Arrival[]) =>
  `Sent from here (${timeOf(sent)}), and not answered yet:\n${inLines(order, sent)}${came.length ? `\n\nReceived since, from here or elsewhere:\n${inLines(order, came)}` : ''}`;

/** How many of a line can still be received. */
export function leftOf(order: PurchaseOrder, lineId: number): number {
  const line = isReceivable(order) && lineOf(order, lineId);
  return line ? Math.max(0, remainingOf(line)) : 0;
}

const orTooMany = (sent: Arrival[], came: Arrival[]) =>
  came.some((one) => one.quantity > quantityIn(sent, one.item_id))
    ? ' If more were received than have come, take them off by “Adjust Stock”.'
    : '';

/**
 * Sent again it counts only once, so all that they have to know is whether somebody has entered it elsewhere in its place.
 */
export const questionOnElsewhere = (order: PurchaseOrder, sent: OpenArrival[], came: Arrival[]): Question => ({
  title: 'Entered elsewhere meanwhile?',
  message: `${sinceThen(order, sent, came)}\n\nSent again, they count only once. But if you or a colleague have entered any of the very same goods by hand or on another phone, or have counted them since, enter here only what is missing.${orTooMany(sent, came)}`,
  confirmLabel: 'No, send again',
  cancelLabel: 'Yes, enter the rest',
});

/** The same for whoever has mistyped it. */
export const questionOnMissing = (order: PurchaseOrder, sent: OpenArrival[], came: Arrival[]): Question => ({
  title: 'It may have come in',
  message: `${sinceThen(order, sent, came)}\n\nSee what of it is yours, and enter only what is missing. What is too many, take off by “Adjust Stock”.`,
  confirmLabel: 'Enter the rest',
});

/** No box is left that would remind of what the order takes no more of. Some of it may be there, if it was not refused. */
export function questionByHand(order: PurchaseOrder, sent: Arrival[], refusal?: string): Question | undefined {
  const over = sent
    .map((one) => ({ ...one, quantity: one.quantity - leftOf(order, one.item_id) }))
    .filter(({ quantity }) => quantity > 0);
  if (!over.length) return undefined;
  const isPart = sent.some((one) => leftOf(order, one.item_id));
  return {
    title: refusal ? 'Not received' : 'Is all of it there?',
    message:
      `${refusal ? `${refusal} None of it is booked.` : 'Enter only what is missing.'}\n\nThis order takes no more of these:\n${refusal ? inLines(order, over) : over.map(({ item_id }) => lineOf(order, item_id)?.title).join('\n')}\n\nWhat of them ${refusal ? 'nobody else has' : 'has not been'} entered, receive by hand on the page of its product, in ${order.store_name}.` +
      (isPart ? '\n\nThe rest stands in the boxes again then.' : ''),
    confirmLabel: 'All of it is there',
    cancelLabel: 'Not yet',
  };
}

/** Two people may unpack the same carton. `lately` says how it has come into the store, where that is known. */
export const questionOnOthers = (order: PurchaseOrder, came: Arrival[], lately: string[]): Question => ({
  title: 'Has this come on top?',
  message: `${lately.length ? 'Entered since yesterday' : 'Received meanwhile'}:\n${[...lately, inLines(order, came)].filter(Boolean).join('\n')}\n\nReceive yours only if it comes on top of that.`,
  confirmLabel: 'Receive mine too',
});

/** Whoever enters more than is still to come may have mistyped it, or have what somebody else has received. */
export const questionOnFewer = (order: PurchaseOrder, left: Arrival[]): Question => ({
  title: 'Fewer are still to come',
  message: `Of these, only so many can be received:\n${inLines(order, left)}\n\nWhat else has come, restock by hand.`,
  confirmLabel: 'Receive those',
});

/** Asked before what nobody can take back. */
export function questionBefore(
  step: OrderStep,
  order: PurchaseOrder,
  unanswered: number,
  isTyped: boolean,
): Question | undefined {
  const { remaining } = figuresOf(order);
  if (step === 'cancelled') {
    return {
      title: `Cancel ${order.reference}?`,
      message: 'A cancelled order can’t be taken up again.',
      confirmLabel: 'Cancel order',
      cancelLabel: 'Keep it',
      destructive: true,
    };
  }
  if (step === 'completed' && remaining > 0) {
    return {
      title: `Complete ${order.reference}?`,
      message:
        `${counted(remaining, 'unit')} can’t be received any more then.` +
        (unanswered ? ` No answer came yet for ${unanswered} that you have received.` : '') +
        (isTyped ? ' What you have entered is not received yet.' : ''),
      confirmLabel: 'Complete',
      destructive: true,
    };
  }
  return undefined;
}
