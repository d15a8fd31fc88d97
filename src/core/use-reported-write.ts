import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { useSingleAction } from '@/core/use-single-action';

type Message = { title?: string; message: string };

/** Makes a write and tells the user how it ended, and its caller whether it was done. */
export function useWriteReport() {
  const { showSnackbar } = useAlertOperations();
  return async (write: () => Promise<unknown>, { done, failed }: { done: Message; failed: Message }) => {
    try {
      await write();
    } catch (error) {
      reportFailure(error, failed.message, failed.title);
      return false;
    }
    showSnackbar({ ...done, variant: 'success' });
    return true;
  };
}

/** The same for one button: pressed twice, the write is made once. */
export function useReportedWrite(write: () => Promise<unknown>, done: Message, failed: Message) {
  const report = useWriteReport();
  return useSingleAction(() => report(write, { done, failed }));
}
