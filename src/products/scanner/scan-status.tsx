import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { Spinner } from '@/design/states/spinner';
import { semanticColors } from '@/design/theme/semantic-colors';

interface ScanStatusProps {
  /** The kind of thing that is looked up: "product". */
  name: string;
  /** "barcode" or "QR code". */
  codeName: string;
  status: 'scanning' | 'loading' | 'notFound' | 'paused';
}

/** Says over the picture what the scanner does, and whether the last code was found. */
export function ScanStatus({ name, codeName, status }: ScanStatusProps) {
  const texts = {
    scanning: `Align the ${name} ${codeName} inside the camera frame.`,
    loading: `Looking up ${name}...`,
    notFound: `${capitalizeStr(name)} not found for this ${codeName}. Try again or try another ${name}.`,
    paused: 'Camera paused.',
  };
  return (
    <View aria-live="polite" style={styles.band}>
      {status === 'loading' ? <Spinner color="#FFFFFF" /> : null}
      <Text variant="bodyMedium" style={[styles.line, status === 'notFound' && styles.error]}>
        {texts[status]}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    padding: 12,
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
  line: { flexShrink: 1, color: '#FFFFFF', textAlign: 'center' },
  // The band is dark in the light theme too.
  error: { color: semanticColors.dark.error },
});
