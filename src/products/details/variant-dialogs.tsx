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

/** The dialog that is open over a variant's page. */
export type OpenDialog =
  'price' | 'receive' | 'adjust' | 'restore' | 'threshold' | 'transfer' | 'batches' | 'history' | 'edit' | undefined;

type VariantDialogsProps = {
  open: OpenDialog;
  setOpen: Dispatch<SetStateAction<OpenDialog>>;
  variant: VariantDetails;
  product?: ProductDetails;
  storeId: number;
};

export function VariantDialogs({ open, setOpen, variant, product, storeId }: VariantDialogsProps) {
  const flag = (name: OpenDialog) => ({
    value: open === name,
    onTrue: () => setOpen(name),
    // A late answer must not close a window that was opened since.
    onFalse: () => setOpen((now) => (now === name ? undefined : now)),
  });
  const price = flag('price');
  return (
    <>
      <PriceEditDialog visible={price.value} onDismiss={price.onFalse} variant={variant} />
      <AddStockModal variant={variant} storeId={storeId} addStockModal={flag('receive')} />
      <AdjustStockModal variant={variant} adjustStockModal={flag('adjust')} />
      <RestoreStockModal variant={variant} restoreStockModal={flag('restore')} />
      <LowStockModal variant={variant} thresholdModal={flag('threshold')} />
      <TransferStockModal variant={variant} transferModal={flag('transfer')} />
      <StockBatchesModal variant={variant} modal={flag('batches')} />
      <StockHistoryDialog variant={variant} storeId={storeId} dialog={flag('history')} />
      {product ? (
        <VariantForm
          idx={0}
          dialog={flag('edit')}
          variantId={variant.id}
          product={product}
          productId={variant.product_id}
        />
      ) : null}
    </>
  );
}
