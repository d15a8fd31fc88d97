import type { Ref } from 'react';
import type { OpenFlag } from '@/core/use-boolean';
import { KeyboardAwareModal } from '@/design/windows/keyboard-aware-modal';
import { ModalHeader } from '@/design/windows/modal-header';
import { CodeScanner, type CodeScannerHandle } from './code-scanner';

/** The state of the caller's lookup of a scanned code. */
export interface ScanLookupState {
  loading: boolean;
  error: unknown;
}

interface ScannerDialogProps {
  title?: string;
  /** "qr" for receipts. */
  codeType?: 'barcode' | 'qr';
  dialog: OpenFlag;
  /** Holds the scanner while it is open: `resume` takes the next code without a tap. */
  scannerRef?: Ref<CodeScannerHandle>;
  lookup?: ScanLookupState;
  handleLookup: (code: string) => void;
  /** The user scans anew, without waiting for the lookup. */
  cancelLookup?: () => void;
  /** In place of closing `dialog`. */
  onClose?: () => void;
}

/** The camera in a window of its own, for the barcodes of products unless the caller wants others. */
export function ScannerDialog({
  title = 'Scan Barcode',
  codeType = 'barcode',
  dialog,
  scannerRef,
  lookup,
  handleLookup,
  cancelLookup,
  onClose,
}: ScannerDialogProps) {
  const isOpen = Boolean(dialog.value);
  const close = () => (onClose ?? dialog.onFalse)();
  return (
    <KeyboardAwareModal
      visible={isOpen}
      onRequestClose={close}
      animationType="slide"
      presentationStyle="formSheet"
      safeArea
    >
      <ModalHeader title={title} icon={codeType === 'qr' ? 'qrcode-scan' : 'barcode-scan'} onClose={close} />
      {/* A window that slides away must not take another code. */}
      {isOpen ? (
        <CodeScanner
          ref={scannerRef}
          codeType={codeType}
          isFetching={lookup?.loading}
          errorFetching={Boolean(lookup?.error)}
          onScan={({ data }) => handleLookup(data)}
          onRestart={cancelLookup}
        />
      ) : null}
    </KeyboardAwareModal>
  );
}
