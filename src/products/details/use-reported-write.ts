import { useAlertOperations } from '@/core/alerts/alert-context';
import { failureText, isNetworkError } from '@/core/requests/api-error';
import { useSingleAction } from '@/core/use-single-action';

type Message = { title: string; message: string };

/** A write that tells the user how it ended, and its caller whether it was done. Pressed twice, it is made once. */
export function useReportedWrite(write: () => Promise<unknown>, done: Message, failed: Message) {
  const { showSnackbar, showResponseAlert } = useAlertOperations();
  return useSingleAction(async () => {
    try {
      await write();
    } catch (error) {
      // Without an answer nobody knows whether it failed, so no title may say that.
      const title = isNetworkError(error) ? undefined : failed.title;
      showResponseAlert({ title, message: failureText(error, failed.message), variant: 'error' });
      return false;
    }
    showSnackbar({ ...done, variant: 'success' });
    return true;
  });
}
