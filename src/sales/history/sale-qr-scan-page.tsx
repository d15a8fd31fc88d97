import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { BelowMessages } from '@/core/alerts/message-room';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { leavePage } from '@/core/routes/leave-page';
import { AppButton } from '@/design/buttons/button';
import { useIsInView } from '@/design/page/use-is-in-view';
import { Spinner } from '@/design/states/spinner';
import { StateView } from '@/design/states/state-view';
import { useTheme } from '@/design/theme/use-theme';
import { CodeCamera, useCameraPermission } from '@/device/code-camera';
import { Loading } from '@/pages/instead-of-data';
import { Page } from '@/pages/page';
import { extractRef } from '@/products/scanner/extract-ref';
import { type ReceiptScanStatus, useReceiptScan } from './use-receipt-scan';

const ALIGN = 'Align the receipt QR code to open returns for that sale.';
const HINTS: Record<ReceiptScanStatus, string> = {
  ready: ALIGN,
  loading: 'Looking up sale...',
  unknown: 'Sale not found for this QR. Try another receipt.',
  failed: 'This sale could not be loaded. Scan the receipt again.',
  found: ALIGN,
};

/** Scans a customer's receipt and opens the return of its sale. */
export function SaleQrScanPage() {
  const { granted, ask } = useCameraPermission();
  return (
    <Page title="Scan receipt to return">
      {granted === null ? <Loading /> : null}
      {granted === false ? (
        <StateView
          icon="camera-outline"
          title="Camera access is required to scan receipt QR codes for returns."
          action={{ label: 'Allow camera', onPress: () => void withSystemPrompt(ask) }}
        />
      ) : null}
      {granted ? <ReceiptCamera /> : null}
    </Page>
  );
}

function ReceiptCamera() {
  const { colors } = useTheme();
  const isInView = useIsInView();
  const [isBroken, setIsBroken] = useState(false);
  // "Back" on the sale must not lead to the camera.
  const receipt = useReceiptScan(leavePage);

  if (isBroken) {
    const retry = { label: 'Retry', onPress: () => setIsBroken(false) };
    return <StateView icon="camera-off-outline" tone="error" title="Camera not available" action={retry} />;
  }
  const take = (scanned: string) => {
    const code = extractRef(scanned);
    if (code) receipt.scan(code);
  };
  return (
    <View style={styles.fill}>
      <CodeCamera
        types={['qr']}
        onCode={receipt.status === 'ready' ? ({ data }) => take(data) : undefined}
        onFail={() => setIsBroken(true)}
      />
      <View style={styles.middle}>
        <View style={[styles.frame, { borderColor: colors.primary }]} />
      </View>
      <BelowMessages isInView={isInView} aria-live="polite" style={styles.band}>
        {receipt.status === 'loading' ? <Spinner color="#FFFFFF" /> : null}
        <Text variant="bodyMedium" style={styles.line}>
          {HINTS[receipt.status]}
        </Text>
        {receipt.status === 'unknown' || receipt.status === 'failed' ? (
          <AppButton mode="contained" onPress={receipt.startOver}>
            Scan Again
          </AppButton>
        ) : null}
      </BelowMessages>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  frame: { width: 260, height: 260, borderWidth: 3, borderRadius: 20 },
  band: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    gap: 12,
    padding: 16,
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
  },
  line: { color: '#FFFFFF', textAlign: 'center' },
});
