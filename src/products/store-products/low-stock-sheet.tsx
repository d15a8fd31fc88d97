import { counted } from '@/core/formats/text';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { InsteadOfData } from '@/pages/instead-of-data';
import type { LowStockVariant } from '@/records/variant';
import { useLowStockVariants } from '../queries';
import { type ProductListItem, ProductListSheet } from './product-list-sheet';

/** The variant's own part of a label such as "Rice - 5 kg". */
function ownLabel({ product_title, variant_label }: LowStockVariant): string {
  const [, own] = (variant_label ?? '').split(`${product_title} - `);
  return own === undefined ? (variant_label ?? '') : own.trim();
}

export function lowStockItem(variant: LowStockVariant): Omit<ProductListItem, 'onPress'> {
  const { product_id, variant_id, product_title, available_qty, quantity, low_stock_threshold } = variant;
  // A missing number is unknown: the variant only runs low.
  const isOut = available_qty === null || Number(available_qty) <= 0;
  const tone = isOut ? 'error' : 'warning';
  return {
    id: `${product_id}-${variant_id}`,
    title: product_title,
    subtitle: ownLabel(variant),
    status: isOut ? 'Out of stock' : 'Low stock',
    statusTone: tone,
    metrics: [
      { label: 'Current stock', value: available_qty ?? quantity ?? 0, tone },
      { label: 'Min. stock', value: low_stock_threshold ?? 0 },
    ],
  };
}

interface LowStockSheetProps {
  storeId: number;
  open: boolean;
  setOpen: (open: boolean) => void;
}

export function LowStockSheet({ storeId, open, setOpen }: LowStockSheetProps) {
  const lowStock = useLowStockVariants(storeId, open);
  const { data: variants } = lowStock;
  const known = variants && {
    title: `${counted(variants.length, 'product')} are running low`,
    description: 'These products are below your minimum stock level.',
  };

  const show = (variantId: number) => {
    setOpen(false);
    goTo(workspaceRoutes.variant(variantId, storeId));
  };

  return (
    <ProductListSheet
      open={open}
      setOpen={setOpen}
      items={variants}
      instead={variants ? undefined : <InsteadOfData query={lowStock} failed="This list could not be loaded." />}
      getItem={(variant) => ({ ...lowStockItem(variant), onPress: () => show(variant.variant_id) })}
      hero={{ icon: 'package-variant-closed', tone: 'warning', title: 'Low-stock products', ...known }}
      emptyTitle="No low-stock products"
      emptyMessage="All products are currently above their minimum stock level."
    />
  );
}
