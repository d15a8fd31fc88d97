import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { getMediaUrl } from '@/core/formats/media';
import { KvrImagePreview } from '@/design/pictures/kvr-image-preview';
import { Spinner } from '@/design/states/spinner';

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
      <ReceiptImage uri={getMediaUrl(receipt, 'large')} onError={giveUp} />
    </KvrImagePreview>
  );
}

function ReceiptImage({ uri, onError }: { uri: string; onError: () => void }) {
  const [isLoading, setIsLoading] = useState(true);
  return (
    <View style={styles.frame}>
      <Image
        source={{ uri }}
        accessibilityLabel="Receipt"
        contentFit="contain"
        onLoadEnd={() => setIsLoading(false)}
        onError={onError}
        style={StyleSheet.absoluteFill}
      />
      {isLoading ? <Spinner size="large" accessibilityLabel="Loading" /> : null}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { width: '100%', height: '100%', justifyContent: 'center' } });
