import { isLocalUpload } from '@/core/formats/form-data';
import { readsAlike } from '@/core/formats/reads-alike';
import { isRecord } from '@/core/is-record';
import { valueAt } from '@/forms/form-rules';

/** Where somebody else and this user have put different values in the same place: "address.street". */
type Dispute = { path: string; now: unknown };

type Edits = {
  /** What the user has entered. */
  mine: unknown;
  /** What they have changed it from. */
  from: unknown;
  /** What the record holds by now. */
  now: unknown;
};

type Fields = Record<string, unknown>;

/** Stands where nobody knows what was changed: whatever else is there by now has to be looked at. */
export const UNKNOWN = Symbol('unknown');

/** A record whose fields count each by itself. A picture is one thing. */
const isPart = (value: unknown): value is Fields => isRecord(value) && !isLocalUpload(value);

/** What values are changes of, once they were sent and nobody knows whether they were saved. */
export const inDoubt = <Values extends object>(sent: Values, from: Values): Values =>
  Object.fromEntries(
    Object.entries(sent).map(([name, value]) => {
      const before = valueAt(from, name);
      if (isPart(value) && isPart(before)) return [name, inDoubt(value, before)];
      return [name, readsAlike(value, before) ? before : UNKNOWN];
    }),
  ) as Values;

const mergeList = (mine: unknown[], from: unknown[], now: unknown[]) => [
  ...now.filter((id) => mine.includes(id) || !from.includes(id)),
  ...mine.filter((id) => !from.includes(id) && !now.includes(id)),
];

/** Of these none is made of two: a town lies in its state, and money and hours follow the country. */
const PLACE = ['country', 'state', 'city', 'currency', 'timezone'];
/**
 * Names that mean something only together: a street lies in its town, a role is held in certain stores, a sum is meant for
 * something, somebody and a month or a year, a measure has its unit, and a price has to cover its cost.
 */
const WHOLES = [
  [...PLACE, 'street'],
  ['role', 'stores'],
  [
    'amount',
    'category_id',
    'vendor_id',
    'store_id',
    'period',
    'period_start',
    'frequency',
    'interval',
    'next_due_date',
  ],
  ['amount', 'title'],
  ['value', 'length', 'width', 'height', 'unit'],
  ['cost', 'final', 'initial'],
];

/**
 * What a record should be, which somebody else has changed while this user did: whatever they didn't touch is as it is by
 * now, within a field too. A whole that both have changed has to be looked at first. `lists`: those of ids, of which each
 * entry counts by itself.
 */
export function mergeEdits<Values extends object>(mine: Values, from: Values, now: Values, lists: string[] = []) {
  const disputes: Dispute[] = [];
  function merge({ mine, from, now }: Edits, path: string, isTorn: boolean, isKept: boolean): unknown {
    const isUntouched = readsAlike(mine, from);
    if (readsAlike(mine, now) || (isUntouched && !isTorn)) return now;
    if (readsAlike(now, from)) return mine;
    if (isPart(mine) && isPart(from) && isPart(now)) return mergeRecord(mine, from, now, `${path}.`);
    if (lists.includes(path) && Array.isArray(mine) && Array.isArray(from) && Array.isArray(now)) {
      return mergeList(mine, from, now);
    }
    disputes.push({ path, now });
    return isUntouched && !isKept ? now : mine;
  }
  function mergeRecord(mine: Fields, from: Fields, now: Fields, within: string): Fields {
    const isMine = (name: string) => !readsAlike(mine[name], from[name]) && !readsAlike(mine[name], now[name]);
    const isTheirs = (name: string) => !readsAlike(now[name], from[name]);
    const torn = WHOLES.filter((names) => names.some(isMine) && names.some(isTheirs)).flat();
    const kept = PLACE.some(isMine) ? PLACE : [];
    const fields = Object.keys({ ...now, ...mine }).map((name) => {
      const edits = { mine: mine[name], from: from[name], now: now[name] };
      return [name, merge(edits, within + name, torn.includes(name), kept.includes(name))];
    });
    return Object.fromEntries(fields);
  }
  return { merged: mergeRecord(mine as Fields, from as Fields, now as Fields, '') as Values, disputes };
}
