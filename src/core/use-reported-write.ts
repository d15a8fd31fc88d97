import { useAlertOperations } from '@/core/alerts/alert-context';
import { reportFailure } from '@/core/alerts/report-failure';
import { useSingleAction } from '@/core/use-single-action';

type Message = { title?: string; message: string };

/** A write that tells the user how it ended, and its caller whether it was done. Pressed twice, it is made once. */
export function useReportedWrite(write: () => Promise<unknown>, done: Message, failed: Message) {
  const { showSnackbar } = useAlertOperations();
  return useSingleAction(async () => {
    try {
      await write();
    } catch (error) {
      reportFailure(error, failed.message, failed.title);
      return false;
    }
    showSnackbar({ ...done, variant: 'success' });
    return true;
  });
}
