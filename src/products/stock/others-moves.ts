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

/** What was entered as one may have come from several batches. */
const enteredWith = ({ created_at }: StockHistoryEvent, moves: StockHistoryEvent[]) =>
  moves.filter((move) => move.created_at === created_at);

/** Mended goods that are sold on as used change only how many lie damaged. */
const isOf = (units: number, parts: StockHistoryEvent[]) =>
  sumOf(parts, (move) => Number(move.qty_delta_on_hand) || 0) === units ||
  sumOf(parts, (move) => Number(move.qty_delta_damaged) || 0) === -units;

/**
 * Two people may enter the same delivery or loss, each in their own way: the second one is asked, once, about what has
 * moved since this was called.
 */
export function doublesFromNow(read: () => Promise<StockHistoryEvent[]>) {
  // Where this gets no answer, any of the latest may have come since; where the next look gets none, nothing can be sent.
  const before = read().then(idsOf, () => new Set<number>());
  return async (units: number): Promise<void> => {
    const known = await before;
    const now = await read().catch((error) => {
      throw beforeSending(error);
    });
    const moves = now.filter((move) => !known.has(move.id) && !isOfSale(move));
    const same = moves.map((move) => enteredWith(move, moves)).find((parts) => isOf(units, parts));
    const [other] = same ?? [];
    if (!same || !other) return;
    const change = `${units > 0 ? '+' : '-'}${counted(Math.abs(units), 'unit')}`;
    const words = inWords([capitalizeStr(kindOf(other)), change, other.note]);
    const isAnother = await confirm({
      title: 'Is this another one?',
      message: `The same was entered ${aliasDate(other.created_at, true)}: ${words}. Send yours only if it comes on top of that.`,
      confirmLabel: 'Send mine too',
    });
    if (!isAnother) throw unwanted();
    for (const { id } of same) known.add(id);
  };
}
