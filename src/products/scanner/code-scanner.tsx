import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { withSystemPrompt } from '@/core/lock/foreground-lock';
import { AppButton } from '@/design/buttons/button';
import { Spinner } from '@/design/states/spinner';
import { StateView } from '@/design/states/state-view';
import { useTheme } from '@/design/theme/use-theme';
import { CodeCamera, type CodeType, type SeenCode, useCameraPermission } from '@/device/code-camera';
import { extractRef } from './extract-ref';
import { ScanStatus } from './scan-status';

const BARCODES: CodeType[] = ['ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'pdf417', 'datamatrix'];
const TYPES = { all: ['qr', ...BARCODES], qr: ['qr'], barcode: BARCODES } satisfies Record<string, CodeType[]>;

interface ScanResult {
  /** The code; of a scanned link its last step. */
  data: string;
  rawType: string;
  timestamp: number;
  isQR: boolean;
  isBarcode: boolean;
}

export interface CodeScannerHandle {
  pause: () => void;
  resume: () => void;
  /** Forgets the last code, which is then taken again at once. */
  reset: () => void;
}

interface CodeScannerProps {
  ref?: Ref<CodeScannerHandle>;
  codeType?: keyof typeof TYPES;
  /** The kind of thing that is looked up, for the status: "product". */
  lookupName?: string;
  /** Milliseconds in which a code is not taken twice. */
  scanCooldown?: number;
  isFetching?: boolean;
  errorFetching?: boolean;
  /** Takes a code. The scanner then pauses, until the user or the caller resumes it. */
  onScan: (result: ScanResult) => void;
  /** The user scans anew: the caller drops a lookup that still runs or has failed. */
  onRestart?: () => void;
  onError?: (error: Error) => void;
  children?: ReactNode;
}

/** Reads codes with the phone's camera, once that is allowed. */
export function CodeScanner(props: CodeScannerProps) {
  const { granted, ask } = useCameraPermission();
  const [hasFailed, setHasFailed] = useState(false);

  if (granted === null) return <Spinner style={styles.fill} />;
  if (!granted) {
    return (
      <StateView
        icon="camera-outline"
        title="Camera Permission Required"
        description="Kelvaro needs access to your camera to scan QR codes and barcodes."
        action={{ label: 'Grant Permission', onPress: () => void withSystemPrompt(ask) }}
      />
    );
  }
  if (hasFailed) {
    return (
      <StateView
        icon="camera-off-outline"
        tone="error"
        title="Camera not available"
        description="Close other apps that use the camera, then try again."
        action={{ label: 'Retry', onPress: () => setHasFailed(false) }}
      />
    );
  }
  return <RunningScanner {...props} onFail={() => setHasFailed(true)} />;
}

function RunningScanner({
  ref,
  codeType = 'all',
  lookupName,
  scanCooldown = 1500,
  isFetching = false,
  errorFetching = false,
  onScan,
  onRestart,
  onError,
  onFail,
  children,
}: CodeScannerProps & { onFail: () => void }) {
  const { colors } = useTheme();
  const [isPaused, setIsPaused] = useState(false);
  const [last, setLast] = useState<{ code: string; timestamp: number } | null>(null);
  useImperativeHandle(
    ref,
    () => ({
      pause: () => setIsPaused(true),
      resume: () => setIsPaused(false),
      reset: () => setLast(null),
    }),
    [],
  );

  // The camera may report two codes before the pause is drawn.
  const isTaken = useRef(false);
  useEffect(() => {
    isTaken.current = isPaused;
  });

  const accept = ({ data, type }: SeenCode) => {
    const timestamp = Date.now();
    const code = extractRef(data);
    const isRepeat = last !== null && code === last.code && timestamp - last.timestamp < scanCooldown;
    if (isTaken.current || !code || isRepeat) return;
    isTaken.current = true;
    setIsPaused(true);
    setLast({ code, timestamp });
    const isQR = type === 'qr';
    try {
      onScan({ data: code, rawType: type, timestamp, isQR, isBarcode: !isQR });
    } catch (failure) {
      onError?.(failure instanceof Error ? failure : new Error('Scanner error'));
    }
  };

  const startOver = () => {
    onRestart?.();
    setLast(null);
  };

  const resume = () => {
    onRestart?.();
    setIsPaused(false);
  };

  const statusOfPause = errorFetching ? 'notFound' : 'paused';
  const status = isFetching ? 'loading' : isPaused ? statusOfPause : 'scanning';

  return (
    <View style={styles.picture}>
      <CodeCamera types={TYPES[codeType]} onCode={isPaused || isFetching ? undefined : accept} onFail={onFail} />
      <ScanStatus
        name={lookupName ?? (codeType === 'qr' ? 'receipt' : 'product')}
        codeName={codeType === 'qr' ? 'QR code' : 'barcode'}
        status={status}
      />
      <View style={styles.middle}>
        <View style={[styles.frame, { borderColor: colors.primary }]} />
      </View>
      {children}
      <View style={styles.buttons}>
        {isPaused ? (
          <AppButton mode="tonal" size="lg" fullWidth disabled={!last} onPress={startOver}>
            Reset
          </AppButton>
        ) : null}
        {isPaused ? (
          <AppButton mode="contained" size="lg" fullWidth onPress={resume}>
            Resume
          </AppButton>
        ) : (
          <AppButton
            mode="outlined"
            size="lg"
            fullWidth
            style={{ backgroundColor: colors.surface }}
            onPress={() => setIsPaused(true)}
          >
            Pause
          </AppButton>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  picture: { flex: 1, backgroundColor: '#000000' },
  middle: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  frame: { width: 260, height: 260, borderWidth: 3, borderRadius: 20 },
  buttons: { position: 'absolute', bottom: 0, left: 0, right: 0, flexDirection: 'row', gap: 12, padding: 16 },
});
