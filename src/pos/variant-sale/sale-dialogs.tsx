import type { StoreSettings } from '@/records/store';
import { AddToCartDialog } from '../checkout/add-to-cart-dialog';
import { CustomerDialog } from '../checkout/customer-dialog';
import { MarkSoldDialog } from '../checkout/mark-sold-dialog';
import { SaleSuccessModal } from '../checkout/sale-success-modal';
import type { SaleFlow } from './use-sale-flow';

interface SaleDialogsProps {
  flow: SaleFlow;
  storeId: number;
  settings?: StoreSettings;
}

/** The dialogs of a sale in their order: customer, then cart or checkout, then success. */
export function SaleDialogs({ flow, storeId, settings }: SaleDialogsProps) {
  const { started, dialogOf } = flow;
  return (
    <>
      <CustomerDialog
        dialog={dialogOf('customer')}
        storeId={storeId}
        pendingAction={started?.action}
        onSubmit={flow.goOnWith}
        onSkip={() => flow.goOnWith()}
      />
      <AddToCartDialog dialog={dialogOf('cart')} customer={started?.customer} addToCart={flow.putInCart} />
      {started ? (
        <MarkSoldDialog
          // Each sale begins with an empty checkout.
          key={started.checkoutId}
          preSaleDialog={dialogOf('sale')}
          product={flow.product}
          sale={started.draft}
          sent={flow.sent}
          selectedCustomer={started.customer}
          orderReference={flow.orderReference}
          handleSaleItemsChange={flow.changeItem}
          markAsSold={flow.markAsSold}
          saving={flow.saving}
          fixPriceEnforced={Boolean(settings?.fix_price_enforced)}
          zeroPaymentAllowed={settings?.zero_payment_allowed ?? true}
        />
      ) : null}
      <SaleSuccessModal {...flow.success} />
    </>
  );
}
