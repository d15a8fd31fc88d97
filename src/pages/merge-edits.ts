import { isLocalUpload } from '@/core/formats/form-data';
import { readsAlike } from '@/core/formats/reads-alike';
import { isRecord } from '@/core/is-record';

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

/** A record whose fields count each by itself. A picture is one thing. */
const isPart = (value: unknown): value is Fields => isRecord(value) && !isLocalUpload(value);

const mergeList = (mine: unknown[], from: unknown[], now: unknown[]) => [
  ...now.filter((id) => mine.includes(id) || !from.includes(id)),
  ...mine.filter((id) => !from.includes(id) && !now.includes(id)),
];

/**
 * Names that mean something only together: a town lies in its state, a role is held in certain stores, a sum is meant for
 * something, somebody and a month or a year, a measure has its unit, and a price has to cover its cost.
 */
const WHOLES = [
  ['country', 'state', 'city', 'street', 'currency', 'timezone'],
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
  ['value', 'length', 'width', 'height', 'unit'],
  ['cost', 'final', 'initial'],
];
/** Of these the form says itself what doesn't fit: once it was seen, what others have changed stays. */
const PRICES = WHOLES.at(-1) ?? [];

/**
 * What a record should be, which somebody else has changed while this user did: whatever they didn't touch is as it is by
 * now, within a field too, but no whole is made of both. `from` is what the merged values are changes of; a dispute stays
 * one until it is settled. `lists`: those of ids, of which each entry counts by itself.
 */
export function mergeEdits<Values extends object>(mine: Values, from: Values, now: Values, lists: string[] = []) {
  const disputes: Dispute[] = [];
  function merge(edits: Edits, path: string, isTorn: boolean): { merged: unknown; from: unknown } {
    const { mine, from, now } = edits;
    if (readsAlike(mine, now) || (readsAlike(mine, from) && !isTorn)) return { merged: now, from: now };
    if (readsAlike(now, from)) return { merged: mine, from: now };
    if (isPart(mine) && isPart(from) && isPart(now)) return mergeRecord(mine, from, now, `${path}.`);
    if (lists.includes(path) && Array.isArray(mine) && Array.isArray(from) && Array.isArray(now)) {
      return { merged: mergeList(mine, from, now), from: now };
    }
    disputes.push({ path, now });
    return { merged: PRICES.includes(path) && readsAlike(mine, from) ? now : mine, from };
  }
  function mergeRecord(mine: Fields, from: Fields, now: Fields, within: string) {
    const isMine = (name: string) => !readsAlike(mine[name], from[name]) && !readsAlike(mine[name], now[name]);
    const isTheirs = (name: string) => !readsAlike(now[name], from[name]);
    const torn = WHOLES.filter((names) => names.some(isMine) && names.some(isTheirs)).flat();
    const fields = Object.keys({ ...now, ...mine }).map((name) => {
      const edits = { mine: mine[name], from: from[name], now: now[name] };
      return [name, merge(edits, within + name, torn.includes(name))] as const;
    });
    return {
      merged: Object.fromEntries(fields.map(([name, { merged }]) => [name, merged])),
      from: Object.fromEntries(fields.map(([name, { from }]) => [name, from])),
    };
  }
  const { merged, from: base } = mergeRecord(mine as Fields, from as Fields, now as Fields, '');
  return { merged: merged as Values, from: base as Values, disputes };
}
