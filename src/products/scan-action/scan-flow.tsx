import { useQueryClient } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useState } from 'react';
import { takeLastMessageAway } from '@/core/alerts/alert-bridge';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useSingleAction } from '@/core/use-single-action';
import { useOpenings } from '@/design/use-openings';
import { useWorkInStore } from '@/old/use-work-in-store';
import { useVariantLookup } from '@/pos/use-variant-lookup';
import type { VariantPosDetail } from '@/records/variant';
import { useVariantPosDetail, variantPosDetail } from '@/stores/queries';
import { ScannerDialog } from '../scanner/scanner-dialog';
import { AddStockModal } from '../stock/add-stock-modal';
import { AddToCartSheet } from './add-to-cart-sheet';
import { ProductFoundSheet } from './product-found-sheet';

export interface ScanFlowProps {
  visible: boolean;
  /** Where to look, and to act. */
  storeId: number;
  onClose: () => void;
}

/** One window at a time. */
type Step = 'scan' | 'found' | 'cart' | 'stock';

export function ScanFlow({ visible, storeId, ...props }: ScanFlowProps) {
  const router = useRouter();
  const cache = useQueryClient();
  const { showResponseAlert } = useAlertOperations();
  const workHere = useWorkInStore(storeId);
  const [step, setStep] = useState<Step>('scan');
  const [found, setFound] = useState<VariantPosDetail>();
  // Follows its stock. A change of store has everything loaded anew, and the sheet must not be empty meanwhile.
  const detail = useVariantPosDetail(storeId, found?.id ?? 0);
  const variant = detail.data ?? found;

  const lookup = useVariantLookup({
    storeId,
    read: ({ id }, code) => cache.fetchQuery(variantPosDetail(storeId, id || Number(code))),
    onFound: (detail) => {
      setFound(detail);
      setStep('found');
      // That of the code before.
      takeLastMessageAway();
    },
    onFailed: (isUnknown, camera) => {
      camera.resume();
      if (!isUnknown) return;
      const message = 'We could not find a product for this barcode in the selected store.';
      showResponseAlert({ title: 'Product not found', message, variant: 'error' });
    },
  });

  const onClose = () => {
    setStep('scan');
    props.onClose();
  };
  const leaveFor = (page: Parameters<typeof router.navigate>[0]) => {
    onClose();
    router.navigate(page);
  };
  /** Selling, carts and receipts are those of the store where the user works. */
  const [goOnHere, isMoving] = useSingleAction(async (action: () => void) => {
    if (await workHere()) action();
  });
  const isAt = (one: Step) => visible && step === one;
  const backToFound = () => setStep('found');
  const cartOpenings = useOpenings(isAt('cart'));

  return (
    <>
      <ScannerDialog title="Scan Product" dialog={{ value: isAt('scan'), onFalse: onClose }} {...lookup} />
      {variant ? (
        <>
          <ProductFoundSheet
            visible={isAt('found')}
            onClose={onClose}
            variant={variant}
            storeId={storeId}
            isBusy={isMoving || !isAt('found')}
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
            visible={isAt('cart')}
            onClose={backToFound}
            variant={variant}
            onAdded={onClose}
          />
          <AddStockModal
            addStockModal={{ value: isAt('stock'), onFalse: backToFound }}
            variant={variant}
            storeId={storeId}
            refetch={detail.refetch}
          />
        </>
      ) : null}
    </>
  );
}
