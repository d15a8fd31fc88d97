import { QueryClientProvider } from '@tanstack/react-query';
import { useLayoutEffect, useState } from 'react';
import { createRoot } from 'test-renderer';
import { configureAlertBridge } from '@/core/alerts/alert-bridge';
import { type AlertInput, type AlertOperations, ConnectionContext } from '@/core/alerts/alert-context';
import { CONNECTED } from '@/core/alerts/connectivity';
import { AlertSlotsContext } from '@/core/alerts/use-alert-slots';
import { createQueryClient } from '@/core/cache/query-client';
import { setRequestOrganization } from '@/core/requests/session';
import { SiteContext, type SiteContextValue } from '@/core/workspace/site-context';
import { useCartEdits } from '@/pos/cart-page/use-cart-edits';
import { useCartSale } from '@/pos/cart-page/use-cart-sale';
import { useCartDelete } from '@/pos/carts/use-store-carts';
import { type CheckoutOptions, useCheckout } from '@/pos/checkout/use-checkout';
import { useInventorySale } from '@/pos/use-inventory';
import { useSaleFlow } from '@/pos/variant-sale/use-sale-flow';
import { useAddStockQuery } from '@/products/changes';
import type { StoreRecord } from '@/records/store';
import type { VariantPosDetail } from '@/records/variant';
import { storeApi } from '@/stores/api';

interface Goods {
  variant: VariantPosDetail;
  quantity: number;
  price: number;
}

/** Everything a seller can do, without the pages around it. */
function useTill(store: StoreRecord) {
  const [goods, setGoods] = useState<Goods>();
  const [cartId, setCartId] = useState<string>();
  const [isCheckoutOpen, setCheckoutOpen] = useState(false);
  const variant = goods?.variant;
  const allocation = useInventorySale({ variant, quantity: goods?.quantity ?? 0, sellingPrice: goods?.price });
  const flow = useSaleFlow({
    storeId: store.id,
    variant,
    sale: allocation,
    onPrice: () => undefined,
    onDone: () => setGoods(undefined),
  });
  const { list, carts } = useCartEdits(store.id);
  const cart = carts.find(({ id }) => id === cartId);
  const cartSale = useCartSale(store.id, cart);
  const deleteCart = useCartDelete(store.id);
  const addStock = useAddStockQuery(variant?.product_id ?? 0, store.id);
  return {
    readVariant: (id: number) => storeApi.posDetail(store.id, id),
    goods,
    setGoods,
    allocation,
    flow,
    carts,
    areCartsRead: list.isSuccess,
    cart,
    setCartId,
    cartSale,
    cartCheckout: { value: isCheckoutOpen, onFalse: () => setCheckoutOpen(false), onTrue: () => setCheckoutOpen(true) },
    deleteCart: deleteCart.mutateAsync,
    addStock: addStock.mutateAsync,
  };
}

type Till = ReturnType<typeof useTill>;
type Checkout = ReturnType<typeof useCheckout>;

/** What is on the screen at the moment. */
export interface Screen {
  till: Till;
  checkout?: Checkout;
}

type OnScreen = { screen: Partial<Screen>; onChange: () => void };

function CheckoutWindow({ screen, onChange, ...options }: CheckoutOptions & OnScreen) {
  const checkout = useCheckout(options);
  useLayoutEffect(() => {
    screen.checkout = checkout;
    onChange();
    return () => {
      screen.checkout = undefined;
    };
  });
  return null;
}

function Pages({ store, screen, onChange }: OnScreen & { store: StoreRecord }) {
  const till = useTill(store);
  useLayoutEffect(() => {
    screen.till = till;
    onChange();
  });
  const { flow, cart, cartSale, cartCheckout } = till;
  const { zero_payment_allowed } = store.settings;
  if (flow.draft && flow.dialogOf('sale').value) {
    return (
      <CheckoutWindow
        key="variant"
        screen={screen}
        onChange={onChange}
        sale={flow.draft}
        handleSaleItemsChange={flow.changeItem}
        markAsSold={flow.sell}
        preSaleDialog={flow.dialogOf('sale')}
        zeroPaymentAllowed={zero_payment_allowed}
      />
    );
  }
  if (!cart || !cartCheckout.value || cartSale.draft.quantity === 0) return null;
  return (
    <CheckoutWindow
      key={cart.id}
      screen={screen}
      onChange={onChange}
      sale={cartSale.draft}
      handleSaleItemsChange={cartSale.changeItem}
      markAsSold={cartSale.sell}
      preSaleDialog={cartCheckout}
      zeroPaymentAllowed={zero_payment_allowed}
    />
  );
}

interface AppOptions {
  store: StoreRecord;
  /** Called when something else is on the screen. */
  onChange: () => void;
  /** Plays the host of messages and questions. */
  onAlert: (alert: AlertInput) => void;
}

/** Starts the app on the providers that selling needs. */
export function startApp({ store, onChange, onAlert }: AppOptions) {
  const screen: Partial<Screen> = {};
  const cache = createQueryClient();
  const root = createRoot();
  const operations = new Proxy({} as AlertOperations, { get: () => onAlert });
  configureAlertBridge({ ...operations, isAlertShowing: false, showAlert: onAlert } as never);
  setRequestOrganization(store.organization);
  const site = { storeId: store.id, orgId: store.organization, currentStore: store } as SiteContextValue;

  const draw = (isOnline: boolean) =>
    root.render(
      <QueryClientProvider client={cache}>
        <AlertSlotsContext value={{ operations } as never}>
          <ConnectionContext value={{ ...CONNECTED, isOnline, isServerReachable: isOnline }}>
            <SiteContext value={site}>
              <Pages store={store} screen={screen} onChange={onChange} />
            </SiteContext>
          </ConnectionContext>
        </AlertSlotsContext>
      </QueryClientProvider>,
    );
  draw(true);
  return {
    screen: screen as Screen,
    setOnline: draw,
    close() {
      root.unmount();
      cache.clear();
    },
  };
}
