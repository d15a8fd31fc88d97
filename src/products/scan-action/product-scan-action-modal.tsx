import { useEffect, useEffectEvent } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { ScanFlow } from './scan-flow';

export interface ProductScanActionModalProps {
  visible: boolean;
  /** Where to look, and to act. */
  storeId: number;
  onClose: () => void;
}

/** From a barcode to what the user wants with the product behind it. Each opening begins anew. */
export function ProductScanActionModal({ visible, storeId, onClose }: ProductScanActionModalProps) {
  if (!visible) return null;
  return storeId ? <ScanFlow key={storeId} storeId={storeId} onClose={onClose} /> : <NoStore onClose={onClose} />;
}

function NoStore({ onClose }: { onClose: () => void }) {
  const { showSnackbar } = useAlertOperations();
  const refuse = useEffectEvent(() => {
    const message = 'Choose a store before scanning products.';
    showSnackbar({ title: 'Select a store', message, variant: 'error' });
    onClose();
  });
  useEffect(() => refuse(), []);
  return null;
}
