import type { Ask } from '@/core/alerts/ask-here';
import { declined } from '@/core/alerts/report-failure';
import type { PurchaseOrder } from '@/records/purchase-order';
import { remainingOf } from './order-lines';
import { questionOnColleague, questionOnFewer, questionOnNext, questionOnOthers } from './order-steps';
import { type Arrival, hasAnswer, type OpenReceive, type OpenReceives } from './receive-keys';

/** Goods that go out in one call: under the keys that are open for them, else under new ones. */
export type Delivery = { arrivals: Arrival[]; open: OpenReceives };

type Entered = {
  now: PurchaseOrder;
  /** What is entered now; what got no answer before. */
  arrivals: Arrival[];
  open: OpenReceives;
  isTyped: (lineId: number) => boolean;
  /** How many of a line had come, as far as they know. */
  known: (lineId: number) => number;
};

const NONE: OpenReceives = new Map();

export const lineOf = (order: PurchaseOrder, lineId: number) => order.items.find(({ id }) => id === lineId);
export const receivedOf = (order: PurchaseOrder, lineId: number) => lineOf(order, lineId)?.quantity_received ?? 0;
export const unitsOf = ([id, { sent }]: [number, OpenReceive]): Arrival => ({
  item_id: id,
  quantity: sent.at(-1) ?? 0,
});
const quantityIn = (some: Arrival[], lineId: number) => some.find(({ item_id }) => item_id === lineId)?.quantity ?? 0;
const isSome = ({ quantity }: Arrival) => quantity > 0;

/**
 * What goes out of an order's goods. What got no answer comes first, under its keys: the backend knows by them whether it was
 * booked. Only the user knows whether they mean it, and whether a colleague has entered the very same goods.
 */
export async function planDeliveries({ now, arrivals, open, isTyped, known }: Entered, ask: Ask) {
  const lost = [...open].map(unitsOf);
  const since = Math.max(...[...open.values()].map(({ sentAt }) => sentAt));
  const isEntered = lost.length > 0 && arrivals.length > 0;
  const isNext = isEntered && (await ask(questionOnNext(now, arrivals, lost, since)));

  const came = [...open]
    .filter(([, tried]) => !hasAnswer(tried))
    .map(([id, { received }]) => ({
      item_id: id,
      quantity: received === undefined ? 0 : receivedOf(now, id) - received,
    }))
    .filter(isSome);
  const isByColleague = came.length > 0 && (await ask(questionOnColleague(now, lost, came, since)));
  const byColleague = isByColleague ? came : [];

  // Where theirs is open, what has come may be theirs as far as it goes.
  const onTop = arrivals
    .filter(({ item_id }) => isNext || !open.has(item_id))
    .map(({ item_id: id }) => {
      const before = open.get(id)?.received ?? known(id);
      return { item_id: id, quantity: receivedOf(now, id) - before - quantityIn(lost, id) };
    })
    .filter(isSome);
  if (onTop.length && !(await ask(questionOnOthers(now, onTop)))) throw declined();

  // What they have not corrected is still as it was, and what a colleague has entered of it is not missing any more.
  const kept = isNext ? lost : [...arrivals, ...lost.filter(({ item_id }) => !isTyped(item_id))];
  const again = kept
    .map((one) => ({ ...one, quantity: one.quantity - quantityIn(byColleague, one.item_id) }))
    .filter(isSome);
  const next = isNext ? arrivals : [];

  const isNew = ({ item_id }: Arrival) => isNext || !open.has(item_id);
  const fewer = (isNext ? next : again).filter(isNew).flatMap(({ item_id: id, quantity }) => {
    const line = lineOf(now, id);
    // Those without an answer may be among the ones that have come.
    const first = isNext && !quantityIn(came, id) ? quantityIn(again, id) : 0;
    const left = line ? Math.max(0, remainingOf(line) - first) : 0;
    return quantity > left ? [{ item_id: id, quantity: left }] : [];
  });
  if (fewer.length && !(await ask(questionOnFewer(now, fewer)))) throw declined();
  const cut = (some: Arrival[]) =>
    some.map((one) => ({ ...one, ...fewer.find(({ item_id }) => item_id === one.item_id) })).filter(isSome);

  const settled = new Map(
    [...open].map(([id, one]) => [id, quantityIn(byColleague, id) ? { ...one, received: receivedOf(now, id) } : one]),
  );
  const deliveries: Delivery[] = [
    { arrivals: isNext ? again : cut(again), open: settled },
    { arrivals: cut(next), open: NONE },
  ];
  return {
    deliveries: deliveries.filter((one) => one.arrivals.length > 0),
    /** Of these a colleague has entered all. */
    there: lost.filter(({ item_id }) => quantityIn(byColleague, item_id) && !quantityIn(again, item_id)),
    onTop,
    wasAsked: isEntered || came.length > 0 || onTop.length > 0 || fewer.length > 0,
  };
}
