import { confirm } from '@/core/alerts/confirm';
import { markTold } from '@/core/alerts/report-failure';
import { aliasDate } from '@/core/formats/dates';
import { capitalizeStr, counted } from '@/core/formats/text';
import { LookAgainError } from '@/core/look-again';
import { inWords } from '@/core/requests/once/questions';
import type { StockHistoryEvent } from '@/records/variant';

type Read = () => Promise<StockHistoryEvent[]>;

/** Gives what has moved since this was called, and nothing where that can't be told: no move waits for it. */
export function movesFromNow(read: Read): Read {
  const before = read().catch(() => undefined);
  return async () => {
    const [known, now] = await Promise.all([before, read().catch(() => [])]);
    return known ? now.filter(({ id }) => !known.some((move) => move.id === id)) : [];
  };
}

export const kindOf = ({ event_type, reason_code }: StockHistoryEvent) => event_type || reason_code || '';

/** What the history says of a move. */
export type Traces = { kinds: readonly string[]; onHand: number };

/** The user does not want it, seeing what others have done: the page then shows that too. */
export function unwanted(): LookAgainError {
  const error = new LookAgainError(undefined, 'Nothing was sent.');
  markTold(error);
  return error;
}

/** Two people may enter the same delivery or loss: the second one is asked. */
export async function askIfDouble(moves: StockHistoryEvent[], { kinds, onHand }: Traces): Promise<void> {
  const other = moves.find((move) => kinds.includes(kindOf(move)) && Number(move.qty_delta_on_hand) === onHand);
  if (!other) return;
  const words = inWords([capitalizeStr(kindOf(other)), counted(Math.abs(onHand), 'unit'), other.note]);
  const isAnother = await confirm({
    title: 'Is this another one?',
    message: `The same was entered ${aliasDate(other.created_at, true)}: ${words}. Send yours only if it comes on top of that.`,
    confirmLabel: 'Send mine too',
  });
  if (!isAnother) throw unwanted();
}
