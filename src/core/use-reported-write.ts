import { useAlertOperations } from '@/core/alerts/alert-context';
import { confirm, type Question } from '@/core/alerts/confirm';
import { isTold, reportFailure } from '@/core/alerts/report-failure';
import { endReading, isStillReading } from '@/core/look-again';
import { whileHere } from '@/core/requests/caller';
import { runInTurn } from '@/core/requests/single-flight';
import { useSingleAction } from '@/core/use-single-action';

type Message = { title?: string; message: string };

export type Report = {
  /** The record that it changes, as "expense 12": it waits for what was begun there before, which else might arrive last. */
  of?: string;
  /** Asked before the write: a no leaves everything as it was. */
  ask?: Question;
  done?: Message;
  /** The message stands in where the backend gave no reason; with `always`, whatever it gave. */
  failed: Message & { always?: boolean };
  /** What follows once it is done: the page is left, a dialog closes. */
  next?: () => void;
};

/** Makes a write and tells the user how it ended, and its caller whether it was done. */
export function useWriteReport() {
  const { showSnackbar } = useAlertOperations();
  return async (write: () => Promise<unknown>, { of, ask, done, failed, next }: Report) => {
    if (ask && !(await confirm(ask))) return false;
    let result: unknown;
    try {
      result = await whileHere(() => (of ? runInTurn(of, write) : write()));
    } catch (error) {
      reportFailure(error, failed.message, failed.title, failed.always);
      return false;
    }
    if (done && !isTold(result)) showSnackbar({ ...done, variant: 'success' });
    next?.();
    return true;
  };
}

/** The same for one button: pressed twice, the write is made once. It runs from the yes on, not while the question stands. */
export function useReportedWrite(write: () => Promise<unknown>, { ask, ...report }: Report) {
  const make = useWriteReport();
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
