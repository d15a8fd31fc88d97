import dayjs from 'dayjs';
import { confirm } from '@/core/alerts/confirm';
import { markTold } from '@/core/alerts/report-failure';
import { aliasDate } from '@/core/formats/dates';
import { sumOf } from '@/core/formats/lists';
import { capitalizeStr, counted } from '@/core/formats/text';
import { LookAgainError } from '@/core/look-again';
import { beforeSending } from '@/core/requests/api-error';
import { inWords } from '@/core/requests/once/questions';
import type { StockHistoryEvent } from '@/records/variant';

export const kindOf = ({ event_type, reason_code }: StockHistoryEvent) => event_type || reason_code || '';

/** Sales and their returns go on all day. */
const isOfSale = ({ event_type, reason_code }: StockHistoryEvent) =>
  [event_type, reason_code].some((word) => /^(sale|returned)/.test(word ?? ''));

/** The user does not want it, seeing what others have done: the page then shows that too. */
export function unwanted(): LookAgainError {
  const error = new LookAgainError(undefined, 'Nothing was sent.');
  markTold(error);
  return error;
}

const idsOf = (moves: StockHistoryEvent[]) => new Set(moves.map(({ id }) => id));

/** Each entry of a person, the latest first: one may have moved goods of several batches. */
const entriesOf = (moves: StockHistoryEvent[]) =>
  [...new Set(moves.map(({ created_at }) => created_at))].map((time) =>
    moves.filter((move) => move.created_at === time && !isOfSale(move)),
  );

/** Mended goods that are sold on as used change only how many lie damaged. */
const unitsOf = (parts: StockHistoryEvent[]) =>
  sumOf(parts, (move) => Number(move.qty_delta_on_hand) || 0) ||
  -sumOf(parts, (move) => Number(move.qty_delta_damaged) || 0);

/** "Restocked, +12 units, from Kano". */
function inUnits(parts: StockHistoryEvent[]): string {
  const units = unitsOf(parts);
  const change = `${units > 0 ? '+' : '-'}${counted(Math.abs(units), 'unit')}`;
  return inWords([parts[0] && capitalizeStr(kindOf(parts[0])), change, parts[0]?.note]);
}

/** What people have entered today, so that nobody enters it once more. */
export const entriesOfToday = (latest: StockHistoryEvent[]): string[] =>
  entriesOf(latest.filter(({ created_at }) => dayjs(created_at).isSame(dayjs(), 'day')))
    .filter(unitsOf)
    .slice(0, 3)
    .map((parts) => `${capitalizeStr(aliasDate(parts[0]?.created_at ?? '', true))}: ${inUnits(parts)}`);

/**
 * Two people may enter the same delivery or loss, each in their own way: the second one is asked, once, about what has
 * moved since `before`.
 */
export function doublesSince(before: Promise<StockHistoryEvent[]>, read: () => Promise<StockHistoryEvent[]>) {
  // Where this got no answer, any of the latest may have come since; where the next look gets none, nothing can be sent.
  const first = before.then(idsOf, () => new Set<number>());
  return async (units: number): Promise<void> => {
    const known = await first;
    const now = await read().catch((error) => {
      throw beforeSending(error);
    });
    const same = entriesOf(now.filter((move) => !known.has(move.id))).find((parts) => unitsOf(parts) === units);
    if (!same?.[0]) return;
    const isAnother = await confirm({
      title: 'Is this another one?',
      message: `The same was entered ${aliasDate(same[0].created_at, true)}: ${inUnits(same)}. Send yours only if it comes on top of that.`,
      confirmLabel: 'Send mine too',
    });
    if (!isAnother) throw unwanted();
    for (const { id } of same) known.add(id);
  };
}
