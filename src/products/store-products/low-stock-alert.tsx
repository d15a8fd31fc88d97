import { useState } from 'react';
import { counted } from '@/core/formats/text';
import { useLowStockVariants } from '../queries';
import { BannerAlert } from './banner-alert';
import { LowStockSheet } from './low-stock-sheet';

/** Counts the variants that run low, and opens their list. */
export function LowStockAlert({ storeId }: { storeId: number }) {
  const [isOpen, setIsOpen] = useState(false);
  const count = useLowStockVariants(storeId).data?.length ?? 0;
  return (
    <>
      {count > 0 ? (
        <BannerAlert
          alert={{
            title: 'Inventory alerts',
            message: `${counted(count, 'low-stock variant')} in this store.`,
            variant: 'error',
            action: { label: 'View >', onPress: () => setIsOpen(true) },
          }}
        />
      ) : null}
      <LowStockSheet storeId={storeId} open={isOpen} setOpen={setIsOpen} />
    </>
  );
}
