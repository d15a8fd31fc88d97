import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import type { AlertRecord } from './alert-context';
import type { Connectivity } from './connectivity';

const RED = '#7A1B1B';
const GREEN = '#0E5A44';
const BLUE = '#1E4B7A';

function stripContent({ isOnline, isServerReachable, showBackOnline }: Connectivity, message?: AlertRecord) {
  if (!isOnline) return { text: 'No internet connection', color: RED };
  if (!isServerReachable) return { text: 'Server unreachable. Reconnecting…', color: RED };
  if (showBackOnline) return { text: 'Back online', color: GREEN };
  if (message?.kind !== 'banner') return null;
  return { text: message.message, color: message.variant === 'error' ? RED : BLUE };
}

interface AlertStripProps {
  connectivity: Connectivity;
  message?: AlertRecord;
  topInset: number;
}

/** The line at the top of the screen: the state of the connection or, while that is fine, a banner. */
export function AlertStrip({ connectivity, message, topInset }: AlertStripProps) {
  const content = stripContent(connectivity, message);
  if (!content) return null;
  return (
    <View role="alert" aria-live="polite" style={[styles.strip, { top: topInset, backgroundColor: content.color }]}>
      <Text variant="labelMedium" style={styles.text}>
        {content.text}
      </Text>
    </View>
  );
}

// No higher than the space that headers leave for it.
const styles = StyleSheet.create({
  strip: { position: 'absolute', left: 0, right: 0, paddingHorizontal: 8, pointerEvents: 'none' },
  text: { color: '#F7F3E8', fontWeight: '700', textAlign: 'center', letterSpacing: 0, lineHeight: 16 },
});
