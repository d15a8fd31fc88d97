import { useState } from 'react';
import { Alert } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { counted } from '@/core/formats/text';
import { getSessionGeneration } from '@/core/requests/session';
import { useSingleAction } from '@/core/use-single-action';
import { useUploadSupportAttachments } from '../queries';
import type { SupportDraftAttachment } from './draft-files';
import type { SentFiles } from './send-files';

type Sent = Omit<SentFiles, 'files'>;

type Telling = {
  title: string;
  message: string;
  /** Says that some of the files did not arrive. */
  messageWithout: (missing: string) => string;
};

/**
 * The files of a form, which follow once its text has arrived. What was sent is sent, whatever becomes of them, and
 * whoever leaves the page meanwhile is told all the same.
 */
export function useFilesToSend({ title, message, messageWithout }: Telling) {
  const { showSnackbar } = useAlertOperations();
  const [files, setFiles] = useState<SupportDraftAttachment[]>([]);
  const [session] = useState(getSessionGeneration);
  const { mutateAsync } = useUploadSupportAttachments();

  const [finish, isSending] = useSingleAction(async (sent: Sent, isAllThereIs: boolean) => {
    // The next user of this phone neither sends the last one's files nor hears of them.
    const hasLeft = () => session !== getSessionGeneration();
    if (hasLeft()) return;
    const missing = files.length ? await mutateAsync({ ...sent, files }) : 0;
    if (hasLeft()) return;
    setFiles([]);
    const lost = counted(missing, 'attachment');
    if (missing && missing === files.length && isAllThereIs)
      Alert.alert('Nothing was sent', `${lost} failed to upload.`);
    else if (missing) Alert.alert(title, messageWithout(lost));
    else showSnackbar({ title, message, variant: 'success' });
  });

  return {
    picker: { files, setFiles, isSending },
    /** They may be all that there is, without a text. */
    finish: (sent: Sent, isAllThereIs = false) => void finish(sent, isAllThereIs),
  };
}
