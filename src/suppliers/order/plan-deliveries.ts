import type { Ask } from '@/core/alerts/ask-here';
import { declined } from '@/core/alerts/report-failure';
import type { PurchaseOrder } from '@/records/purchase-order';
import { lineOf, receivedOf, remainingOf } from './order-lines';
import {
  questionOnElsewhere,
  questionOnFewer,
  questionOnKept,
  questionOnNext,
  questionOnOne,
  questionOnOthers,
} from './order-steps';
import { type Arrival, hasAnswer, type OpenReceive, type OpenReceives } from './receive-keys';

export const unitsOf = ([id, { sent }]: [number, OpenReceive]): Arrival => ({
  item_id: id,
  quantity: sent.at(-1) ?? 0,
});
export const quantityIn = (some: Arrival[], lineId: number) =>
  some.find(({ item_id }) => item_id === lineId)?.quantity ?? 0;
const isSome = ({ quantity }: Arrival) => quantity > 0;

/**
 * What got no answer goes out again, under its keys: the backend knows by them whether it was booked. Only the user knows
 * whether they have corrected it or entered the next goods, and whether the very same goods were entered on another phone.
 */
export async function planAgain(now: PurchaseOrder, arrivals: Arrival[], open: OpenReceives, ask: Ask) {
  const lost = [...open].map(unitsOf);
  const since = Math.max(...[...open.values()].map(({ sentAt }) => sentAt));
  const isSame = lost.length > 0 && arrivals.length > 0 && !(await ask(questionOnNext(now, arrivals, lost, since)));
  // It may have been entered at the wrong goods.
  const kept = isSame ? lost.filter(({ item_id }) => !quantityIn(arrivals, item_id)) : [];
  const isWrong = kept.length > 0 && !(await ask(questionOnKept(now, kept)));
  const meant = lost
    .filter((one) => !isWrong || !kept.includes(one))
    .map((one) => ({ ...one, quantity: (isSame && quantityIn(arrivals, one.item_id)) || one.quantity }));

  const came = [...open]
    .filter(([id, tried]) => quantityIn(meant, id) && !hasAnswer(tried))
    .map(([id, { received = receivedOf(now, id) }]) => ({ item_id: id, quantity: receivedOf(now, id) - received }))
    .filter(isSome);
  const isElsewhere = came.length > 0 && (await ask(questionOnElsewhere(now, lost, came, since)));
  // Of a parcel a colleague may have entered some goods, and others of the next one.
  const there: Arrival[] = [];
  for (const one of isElsewhere ? came : []) {
    if (came.length === 1 || (await ask(questionOnOne(now, quantityIn(meant, one.item_id), one)))) there.push(one);
  }
  return {
    meant,
    again: meant.map((one) => ({ ...one, quantity: one.quantity - quantityIn(there, one.item_id) })).filter(isSome),
    next: isSame ? arrivals.filter(({ item_id }) => !open.has(item_id)) : arrivals,
  };
}

/** What is received for the first time: others may have unpacked the same, and fewer be still to come. */
export async function planNext(now: PurchaseOrder, arrivals: Arrival[], known: (lineId: number) => number, ask: Ask) {
  const onTop = arrivals
    .map(({ item_id: id }) => ({ item_id: id, quantity: receivedOf(now, id) - known(id) }))
    .filter(isSome);
  if (onTop.length && !(await ask(questionOnOthers(now, onTop)))) throw declined();
  const fewer = arrivals.flatMap(({ item_id: id, quantity }) => {
    const line = lineOf(now, id);
    const left = line ? Math.max(0, remainingOf(line)) : 0;
    return quantity > left ? [{ item_id: id, quantity: left }] : [];
  });
  if (fewer.length && !(await ask(questionOnFewer(now, fewer)))) throw declined();
  const cut = arrivals.map((one) => ({ ...one, ...fewer.find(({ item_id }) => item_id === one.item_id) }));
  return { due: cut.filter(isSome), onTop, wasAsked: onTop.length + fewer.length > 0 };
}
