import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { Spinner } from '@/design/spinner';
import { semanticColors } from '@/design/theme/semantic-colors';

interface ScanStatusProps {
  /** What is looked up: "product". */
  name: string;
  codeWord: string;
  isPaused: boolean;
  isBusy: boolean;
  hasError: boolean;
}

/** Says over the picture what the scanner does, and whether the last code was found. */
export function ScanStatus({ name, codeWord, isPaused, isBusy, hasError }: ScanStatusProps) {
  const isQuiet = !isBusy && !hasError;
  if (hasError && !isBusy && !isPaused) return null;
  return (
    <View aria-live="polite" style={styles.band}>
      {isQuiet && !isPaused ? (
        <Text variant="bodyMedium" style={styles.line}>{`Align the ${name} ${codeWord} inside the camera frame.`}</Text>
      ) : null}
      {isQuiet && isPaused ? (
        <Text variant="bodyMedium" style={styles.line}>
          Camera paused.
        </Text>
      ) : null}
      {isBusy ? (
        <View style={styles.busy}>
          <Spinner color="#FFFFFF" />
          <Text variant="bodyMedium" style={styles.line}>{`Looking up ${name}...`}</Text>
        </View>
      ) : null}
      {isPaused && hasError ? (
        <Text variant="bodyMedium" style={[styles.line, styles.error]}>
          {`${capitalizeStr(name)} not found for this ${codeWord}. Try again or try another ${name}.`}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    padding: 12,
    gap: 4,
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
  busy: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  line: { color: '#FFFFFF', textAlign: 'center' },
  // The band is dark in the light theme too.
  error: { color: semanticColors.dark.error },
});
