import { useQueryClient } from '@tanstack/react-query';
import type { Href } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useOpenings } from '@/design/windows/use-openings';
import { useVariantLookup } from '@/pos/use-variant-lookup';
import type { VariantPosDetail } from '@/records/variant';
import { useVariantPosDetail, variantPosDetail } from '@/stores/queries';
import { useWorkInStore } from '@/stores/use-work-in-store';
import { ScannerDialog } from '../scanner/scanner-dialog';
import { AddStockModal } from '../stock/add-stock-modal';
import { AddToCartSheet } from './add-to-cart-sheet';
import { ProductFoundSheet } from './product-found-sheet';

interface ScanFlowProps {
  storeId: number;
  onClose: () => void;
}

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

/** One window at a time. */
type Step = 'scan' | 'found' | 'cart' | 'stock';

function ScanFlow({ storeId, onClose }: ScanFlowProps) {
  const cache = useQueryClient();
  const { showResponseAlert } = useAlertOperations();
  const switchToStore = useWorkInStore(storeId);
  const [step, setStep] = useState<Step>('scan');
  const [found, setFound] = useState<VariantPosDetail>();
  // A switch of store clears the cache: until the detail is back, the sheet shows what was found.
  const detail = useVariantPosDetail(storeId, found?.id ?? 0);
  const variant = detail.data ?? found;

  const lookup = useVariantLookup({
    storeId,
    // A reply without an id means that the code is the id.
    read: ({ id }, code) => cache.fetchQuery(variantPosDetail(storeId, id || Number(code))),
    onFound: (detail) => {
      setFound(detail);
      setStep('found');
    },
    onFailed: (isUnknown, camera) => {
      camera.resume();
      if (!isUnknown) return;
      const message = 'We could not find a product for this barcode in the selected store.';
      showResponseAlert({ title: 'Product not found', message, variant: 'error' });
    },
  });

  const leaveFor = (page: Href) => {
    onClose();
    goTo(page);
  };
  /** Sales, carts and restocks always use the store where the user works. */
  const goOnHere = async (action: () => void) => {
    if (await switchToStore()) action();
  };
  const backToFound = () => setStep('found');
  const cartOpenings = useOpenings(step === 'cart');

  return (
    <>
      <ScannerDialog title="Scan Product" dialog={{ value: step === 'scan', onFalse: onClose }} {...lookup} />
      {variant ? (
        <>
          <ProductFoundSheet
            visible={step === 'found'}
            onClose={onClose}
            variant={variant}
            storeId={storeId}
            onSell={() =>
              void goOnHere(() => leaveFor(workspaceRoutes.posProduct(variant.id, { scannedAt: Date.now() })))
            }
            onAddToCart={() => void goOnHere(() => setStep('cart'))}
            onRestock={() => void goOnHere(() => setStep('stock'))}
            onShow={() => leaveFor(workspaceRoutes.variant(variant.id, storeId))}
            onScanAnother={() => setStep('scan')}
          />
          <AddToCartSheet
            key={cartOpenings}
            visible={step === 'cart'}
            onClose={backToFound}
            variant={variant}
            onAdded={onClose}
          />
          <AddStockModal
            addStockModal={{ value: step === 'stock', onFalse: backToFound }}
            variant={variant}
            storeId={storeId}
          />
        </>
      ) : null}
    </>
  );
}
