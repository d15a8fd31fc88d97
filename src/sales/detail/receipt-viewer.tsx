import { useAlertOperations } from '@/core/alerts/alert-context';
import { getMediaUrl } from '@/core/formats/media';
import { KvrImagePreview } from '@/design/kvr-image-preview';
import { ReceiptImage } from './receipt-image';

interface ReceiptViewerProps {
  /** The stored photo. */
  receipt: string | null;
  onClose: () => void;
}

/** Shows the photo of a receipt over the whole screen. */
export function ReceiptViewer({ receipt, onClose }: ReceiptViewerProps) {
  const { showSnackbar } = useAlertOperations();
  const giveUp = () => {
    onClose();
    showSnackbar({ message: 'The photo could not be loaded.', variant: 'error' });
  };
  return (
    <KvrImagePreview label="Receipt" onClose={onClose}>
      <ReceiptImage uri={getMediaUrl(receipt, 'large')} height="100%" onError={giveUp} />
    </KvrImagePreview>
  );
}
