import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { isSame } from '@/core/formats/lists';
import { inWords } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { isNoReply, UnsentError } from '@/core/requests/api-error';
import { tellAfterwards } from '@/core/requests/caller';
import type { Message } from '@/core/use-reported-write';
import { withTimeLimit } from '@/core/with-time-limit';
import { usePlace } from '@/core/workspace/use-place';
import type { OpenFlag } from '@/design/use-boolean';
import { type Latest, type Saving, useSaveForm } from '@/pages/use-save-form';
import type { StockBatch, StockHistoryEvent } from '@/records/variant';
import { productApi, type StockEntry } from '../api';
import { latestEntries, movesInSight } from './others-moves';

type Outcome = Message | false | undefined;

type Opening = Pick<StockEntry, 'entered' | 'about' | 'inSight' | 'telling'> & {
  /** What ends late does not close the next one. */
  close: () => void;
};
type Ended = Pick<Opening, 'close'> & { outcome: Outcome };

type StockForm<Values extends object, Stored> = {
  dialog: OpenFlag;
  start: Values;
  /** The name of the goods. */
  about?: string;
  /** The stock that it moves. */
  moves?: { storeId: number; variantId: number; latestLots?: () => Promise<StockBatch[]> };
  /** Makes the change and gives what to tell the user of it. */
  send: (values: Values, saving: Saving<Values, Stored> & Opening) => Promise<Outcome>;
  /** As of `useSaveForm`. */
  check?: (values: Values) => Promise<unknown>;
  latest?: Latest<Values, Stored>;
  failed: { title: string; message: string };
  /** Loads anew what the page behind the dialog shows, from which the form takes its figures. */
  refetch?: () => unknown;
  /** What the next opening shows again. */
  keeps?: 'what was not saved' | 'nothing';
};

/** The form of a stock dialog: open until its change is made, with all that was typed as long as it failed. */
export function useStockForm<Values extends object, Stored = unknown>(options: StockForm<Values, Stored>) {
  const { dialog, start, about, moves, send, check, latest, failed, refetch, keeps = 'what was not saved' } = options;
  const placeOf = usePlace();
  const { can } = usePermissions();
  const opening = useRef({});
  const inSight = useRef<ReturnType<typeof movesInSight>>(undefined);
  const [unanswered, setUnanswered] = useState<Values>();
  const [enteredLately, setEnteredLately] = useState<string[]>([]);
  const form = useSaveForm<Values, Ended, Stored>({
    start,
    save,
    check,
    latest,
    // Whoever has closed the window has something else before them, too.
    about: about && (dialog.value ? about : ''),
    done: ({ outcome }) => outcome,
    onSaved: end,
    failed,
  });
  // The same again is the same change: what it did to the figures, if it was made, must not refuse it now.
  const isRepeat = unanswered !== undefined && isSame(unanswered, form.form.values);
  const limitOf = (units: number) => (isRepeat ? Number.POSITIVE_INFINITY : units);

  const showLately = (entered: Promise<StockHistoryEvent[]>) =>
    void entered.then(latestEntries).then(setEnteredLately, () => setEnteredLately([]));

  async function save(given: Values, saving: Saving<Values, Stored>): Promise<Ended> {
    // What was typed anew since may be another one, however alike.
    if (unanswered && unanswered !== given) opening.current = {};
    const entered = opening.current;
    const close = () => {
      if (entered === opening.current) dialog.onFalse();
    };
    const sight = inSight.current?.();
    const telling: StockEntry['telling'] = [];
    const named = inWords([about, moves && placeOf(moves.storeId)]);
    try {
      const outcome = await send(given, { ...saving, entered, about: named, close, inSight: sight, telling });
      // Whoever reads that it is done may put the phone away at once.
      const told = Promise.all(telling);
      tellAfterwards(told);
      await withTimeLimit(told, 3000).catch(() => undefined);
      setUnanswered(undefined);
      return { outcome, close };
    } catch (error) {
      if (!(error instanceof UnsentError)) setUnanswered(isNoReply(error) ? given : undefined);
      // Its user is told to check whether it was done.
      if (isNoReply(error) && moves?.variantId) showLately(productApi.latestMoves(moves.storeId, moves.variantId));
      throw error;
    }
  }

  function end({ close }: Ended) {
    refetch?.();
    if (keeps === 'what was not saved') form.reset();
    close();
  }

  const isOpen = Boolean(dialog.value);
  const beginAnew = useEffectEvent(() => {
    // What is on its way stands there already.
    if (keeps === 'nothing' && !form.isSaving) form.reset();
    if (moves?.variantId) {
      const { storeId, variantId, latestLots } = moves;
      const before = productApi.movesSoFar(storeId, variantId);
      inSight.current = movesInSight(before, () => productApi.latestMoves(storeId, variantId), latestLots, about);
      showLately(before);
    }
    // Another phone may have changed what the page behind shows.
    refetch?.();
  });
  useLayoutEffect(() => {
    if (isOpen) beginAnew();
    return () => {
      opening.current = {};
    };
  }, [isOpen]);

  return {
    ...form,
    enteredLately,
    /** What others have entered can't be told to whoever may not see it. */
    isUnseen: Boolean(moves?.variantId) && !can('view_inventory', moves?.storeId),
    limitOf,
    isUnanswered: unanswered !== undefined,
    isOpen,
    close: dialog.onFalse,
  };
}
