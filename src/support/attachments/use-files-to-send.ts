import { useState } from 'react';
import { Alert } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { counted } from '@/core/formats/text';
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
  const { mutateAsync } = useUploadSupportAttachments();

  const [finish, isSending] = useSingleAction(async (sent: Sent, isAllThereIs: boolean) => {
    const missing = files.length ? await mutateAsync({ ...sent, files }) : 0;
    setFiles([]);
    const lost = counted(missing, 'attachment');
    if (missing && missing === files.length && isAllThereIs)
      Alert.alert('Nothing was sent', `${lost} failed to upload.`);
    else if (missing) Alert.alert(title, messageWithout(lost));
    else showSnackbar({ title, message, variant: 'success' });
  });

  return {
    picker: { files, setFiles, isSending },
    /** They may be all that there is, without a text. It fails only for whoever has left, and hears no more of it. */
    finish: (sent: Sent, isAllThereIs = false) => void finish(sent, isAllThereIs).catch(() => undefined),
  };
}
