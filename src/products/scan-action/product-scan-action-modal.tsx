import { useEffect, useEffectEvent } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { useHoldTrue } from '@/core/use-hold-true';
import { ScanFlow, type ScanFlowProps } from './scan-flow';

/** From a barcode to what the user wants with the product behind it. Each opening begins anew. */
export function ProductScanActionModal({ visible, storeId, onClose }: ScanFlowProps) {
  // Its windows slide away: the second half of a double tap must not press what lies beneath.
  const isThere = useHoldTrue(visible);
  if (!storeId) return visible ? <NoStore onClose={onClose} /> : null;
  return isThere ? <ScanFlow key={storeId} visible={visible} storeId={storeId} onClose={onClose} /> : null;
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
