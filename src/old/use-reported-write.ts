import { type AlertInput, useAlertOperations } from '@/core/alerts/alert-context';
import type { Question } from '@/core/alerts/confirm';
import { isTold } from '@/core/alerts/report-failure';
import { useSingleAction } from '@/core/use-single-action';
import { type Ask, useAsk } from '@/old/ask-here';
import { whileHere } from '@/old/caller';
import { confirm } from '@/old/confirm';
import { endReading, isStillReading } from '@/old/look-again';
import { reportFailure } from '@/old/report-failure';
import { runInTurn } from '@/old/single-flight';
import { useInSight, usePageTitle } from '@/old/use-in-sight';

export type Message = { title?: string; message: string; variant?: AlertInput['variant'] };

export type Report<Result = unknown> = {
  /** The record that it changes, as "expense 12": it waits for what was begun there before, which else might arrive last. */
  of?: string;
  /** What it is done to, as its user knows it: "Ankara maxi dress M". */
  about?: string;
  /** Asked before the write: a no leaves everything as it was. */
  ask?: Question;
  /** What the user reads then. */
  done?: Message | ((result: Result) => Message | false | undefined);
  /** The message stands in where the backend gave no reason; with `always`, whatever it gave. */
  failed: Message & { always?: boolean };
  /** What follows once it is done: the page is left, a dialog closes. */
  next?: () => void;
};

/**
 * Names what a late answer is about, where its user has something else before them by now: a page about one thing says
 * what that is, one about many says it with each answer.
 */
export function usePreface(given?: string) {
  const { about, isInSight } = useInSight(given);
  return (name = about) => (name && !isInSight() ? `${name}: ` : '');
}

/** Tells a failure, and what it is about, or where it was begun, to whoever has something else before them by now. */
export function useFailureReport(shown?: string) {
  const preface = usePreface(shown);
  const titleOfPage = usePageTitle();
  return (error: unknown, { title, message, always }: Report['failed'], about?: string) =>
    reportFailure(error, message, title, always, preface(about) || preface(titleOfPage()));
}

export type TellFailure = ReturnType<typeof useFailureReport>;

/** Makes a write and tells the user how it ended, and its caller whether it was done. Whatever it has to ask goes through `ask`. */
export function useWriteReport(shown?: string) {
  const { showSnackbar } = useAlertOperations();
  const preface = usePreface(shown);
  const tellFailure = useFailureReport(shown);
  const askInSight = useAsk(shown);
  return async <Result>(
    write: (ask: Ask) => Promise<Result>,
    { of, about, ask, done, failed, next }: Report<Result>,
  ) => {
    if (ask && !(await confirm(ask))) return false;
    let result: Result;
    try {
      result = await whileHere(() => (of ? runInTurn(of, () => write(askInSight)) : write(askInSight)));
    } catch (error) {
      tellFailure(error, failed, about);
      return false;
    }
    const words = typeof done === 'function' ? done(result) : done;
    if (words && !isTold(result))
      showSnackbar({ variant: 'success', ...words, message: preface(about) + words.message });
    next?.();
    return true;
  };
}

/** The same for one button: pressed twice, the write is made once. It runs from the yes on, not while the question stands. */
export function useReportedWrite(write: (ask: Ask) => Promise<unknown>, { ask, ...report }: Report) {
  const make = useWriteReport(report.about);
  const [run, isRunning] = useSingleAction(() => make(write, report));
  async function start() {
    if (isStillReading()) return false;
    if (ask) {
      if (!(await confirm(ask))) return false;
      endReading();
    }
    return (await run()) === true;
  }
  return [start, isRunning] as const;
}
