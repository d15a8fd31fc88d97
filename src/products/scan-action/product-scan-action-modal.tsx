import { useEffect, useEffectEvent } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { ScanFlow, type ScanFlowProps } from './scan-flow';

/** Scans a product to sell it, restock it or open its page. */
export function ProductScanActionModal({ visible, storeId, onClose }: ScanFlowProps & { visible: boolean }) {
  if (!visible) return null;
  return storeId ? <ScanFlow key={storeId} storeId={storeId} onClose={onClose} /> : <NoStore onClose={onClose} />;
}

function NoStore({ onClose }: Pick<ScanFlowProps, 'onClose'>) {
  const { showSnackbar } = useAlertOperations();
  const refuse = useEffectEvent(() => {
    const message = 'Choose a store before scanning products.';
    showSnackbar({ title: 'Select a store', message, variant: 'error' });
    onClose();
  });
  useEffect(() => refuse(), []);
  return null;
}
