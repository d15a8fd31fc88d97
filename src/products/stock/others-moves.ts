import { confirm } from '@/core/alerts/confirm';
import { markTold } from '@/core/alerts/report-failure';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr, counted } from '@/core/formats/text';
import { LookAgainError } from '@/core/look-again';
import { beforeSending } from '@/core/requests/api-error';
import { inWords } from '@/core/requests/once/questions';
import type { StockHistoryEvent } from '@/records/variant';

type Read = () => Promise<StockHistoryEvent[]>;

/**
 * Gives what has moved since this was called. Where that look got no answer, any of the latest may have come since; where
 * the next one gets none, nothing can be sent.
 */
export function movesFromNow(read: Read): Read {
  const before = read().catch(() => []);
  return async () => {
    const known = await before;
    const now = await read().catch((error) => {
      throw beforeSending(error);
    });
    return now.filter(({ id }) => !known.some((move) => move.id === id));
  };
}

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

/** Two people may enter the same delivery or loss, each in their own way: the second one is asked. */
export async function askIfDouble(moves: StockHistoryEvent[], units: number): Promise<void> {
  const other = moves.find((move) => !isOfSale(move) && Number(move.qty_delta_on_hand) === units);
  if (!other) return;
  const change = `${units > 0 ? '+' : '-'}${counted(Math.abs(units), 'unit')}`;
  const words = inWords([capitalizeStr(kindOf(other)), change, other.note]);
  const isAnother = await confirm({
    title: 'Is this another one?',
    message: `The same was entered ${aliasDate(other.created_at, true)}: ${words}. Send yours only if it comes on top of that.`,
    confirmLabel: 'Send mine too',
  });
  if (!isAnother) throw unwanted();
}
