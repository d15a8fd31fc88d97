import { useState } from 'react';
import { readWritten } from './number-text';

/** "12 pcs" becomes "12". */
const withoutWords = (text: string) => text.replace(/[^\d.,-]/g, '');
const readQuantity = (text: string) => Number(readWritten(withoutWords(text))) || 0;

export function typedQuantity(text: string, min: number, max: number): number {
  const quantity = readQuantity(text);
  // Zero, so that the user can empty the box and type another number.
  return quantity < 1 ? 0 : Math.min(Math.max(quantity, min), max);
}

export const oneMore = (quantity: number, max: number) => Math.min(quantity + 1, max);
export const oneLess = (quantity: number, min: number) => (quantity < 1 ? 0 : Math.max(quantity - 1, min));

/** An emptied box stays empty, and "7." keeps its point: without it, a 5 that follows would make 75. */
const isUnfinished = (text: string, stored: unknown) =>
  text === '' || (/[.,]/.test(text) && readQuantity(text) === stored);

/** The caller's data, and the maximum that follows from it. */
type Given<Data> = { data: Data; max: number };

type Typing<Data> = {
  text: string;
  /** As it was before the first key. */
  start: Given<Data>;
  /** The quantity after the last key. */
  quantity: number;
};

interface QuantityOptions<Data> {
  /** The quantity that the caller holds. A new form may have none. */
  stored: unknown;
  data: Data;
  min: number;
  max: number;
  isLocked: boolean;
  onChange: (quantity: number, data: Data) => void;
}

/**
 * The state of a quantity with a text box and two buttons.
 *
 * Each key changes the quantity at once. Somebody who types "12" into a cart line has 1 unit for a moment, and the line
 * gives up its back-ordered units. So the second key changes the line as it was before the first.
 */
export function useQuantity<Data>({ stored, data, min, max, isLocked, onChange }: QuantityOptions<Data>) {
  const quantity = Number(stored) || 0;
  /** Set from the first key until the user leaves the box or presses a button. */
  const [typing, setTyping] = useState<Typing<Data>>();
  /** The maximum that the user last tried to exceed. */
  const [exceeded, setExceeded] = useState<number>();

  function change(next: number, wanted: number, start: Given<Data>) {
    setExceeded(wanted > start.max ? start.max : undefined);
    onChange(next, start.data);
  }

  function changeText(text: string) {
    if (isLocked) return;
    const wasChangedElsewhere = typing?.quantity !== quantity;
    const start = typing && !wasChangedElsewhere ? typing.start : { data, max };
    const next = typedQuantity(text, min, start.max);
    // Cart lines and exchanges turn 0 into their minimum.
    setTyping({ text: withoutWords(text), start, quantity: Math.max(next, min) });
    change(next, readQuantity(text), start);
  }

  function press(next: number, wanted: number) {
    if (isLocked) return;
    setTyping(undefined);
    change(next, wanted, { data, max });
  }

  const isAtLimit = exceeded === max && quantity === max;

  return {
    text: typing && isUnfinished(typing.text, stored) ? typing.text : String(stored ?? ''),
    note: isAtLimit ? `At most ${max}.` : !Number.isInteger(quantity) && 'Enter a whole number.',
    changeText,
    endTyping: () => setTyping(undefined),
    add: () => press(oneMore(quantity, max), quantity + 1),
    remove: () => press(oneLess(quantity, min), quantity - 1),
  };
}
