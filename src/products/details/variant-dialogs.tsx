import type { Dispatch, SetStateAction } from 'react';
import type { ProductDetails } from '@/records/product';
import type { VariantDetails } from '@/records/variant';
import { AddStockModal } from '../stock/add-stock-modal';
import { AdjustStockModal } from '../stock/adjust-stock-modal';
import { LowStockModal } from '../stock/low-stock-modal';
import { PriceEditDialog } from '../stock/price-edit-dialog';
import { RestoreStockModal } from '../stock/restore-stock-modal';
import { StockBatchesModal } from '../stock/stock-batches-modal';
import { StockHistoryDialog } from '../stock/stock-history-dialog';
import { TransferStockModal } from '../stock/transfer-stock-modal';
import { VariantForm } from '../variant-wizard/variant-form';

/** What a variant's page has open over itself: one thing at a time. */
export type OpenDialog =
  'price' | 'receive' | 'adjust' | 'restore' | 'threshold' | 'transfer' | 'batches' | 'history' | 'edit' | undefined;

type VariantDialogsProps = {
  open: OpenDialog;
  setOpen: Dispatch<SetStateAction<OpenDialog>>;
  variant: VariantDetails;
  /** There once it has loaded. */
  product?: ProductDetails;
  storeId: number;
  refetch: () => unknown;
};

export function VariantDialogs({ open, setOpen, variant, product, storeId, refetch }: VariantDialogsProps) {
  const flag = (name: OpenDialog) => ({
    value: open === name,
    onTrue: () => setOpen(name),
    // One that ends late must not close the one that was opened since.
    onFalse: () => setOpen((now) => (now === name ? undefined : now)),
  });
  const price = flag('price');
  const shared = { variant, refetch };
  return (
    <>
      <PriceEditDialog visible={price.value} onDismiss={price.onFalse} variant={variant} refreshParent={refetch} />
      <AddStockModal {...shared} storeId={storeId} addStockModal={flag('receive')} />
      <AdjustStockModal {...shared} adjustStockModal={flag('adjust')} />
      <RestoreStockModal {...shared} restoreStockModal={flag('restore')} />
      <LowStockModal {...shared} thresholdModal={flag('threshold')} />
      <TransferStockModal {...shared} transferModal={flag('transfer')} />
      <StockBatchesModal variant={variant} productId={variant.product_id} modal={flag('batches')} />
      <StockHistoryDialog variant={variant} storeId={storeId} dialog={flag('history')} />
      {product ? (
        <VariantForm
          idx={0}
          dialog={flag('edit')}
          variantId={variant.id}
          product={product}
          productId={variant.product_id}
          storeId={storeId}
        />
      ) : null}
    </>
  );
}
