import { QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { createRoot } from 'test-renderer';
import { configureAlertBridge } from '@/core/alerts/alert-bridge';
import { type AlertInput, type AlertOperations, ConnectionContext } from '@/core/alerts/alert-context';
import { useAsk } from '@/core/alerts/ask-here';
import { CONNECTED } from '@/core/alerts/connectivity';
import { AlertSlotsContext } from '@/core/alerts/use-alert-slots';
import { createQueryClient } from '@/core/cache/query-client';
import { createOnce } from '@/core/requests/once/create-once';
import { setRequestOrganization } from '@/core/requests/session';
import { configureSessionRecovery } from '@/core/requests/session-recovery';
import { AuthContext, type AuthContextValue } from '@/core/session/auth-context';
import { SiteContext, type SiteContextValue } from '@/core/workspace/site-context';
import { useCartEdits } from '@/pos/cart-page/use-cart-edits';
import { useCartSale } from '@/pos/cart-page/use-cart-sale';
import { useCartDelete } from '@/pos/carts/use-store-carts';
import { type CheckoutOptions, useCheckout } from '@/pos/checkout/use-checkout';
import { useCustomerCreation } from '@/pos/checkout/use-customer-creation';
import { useInventorySale } from '@/pos/use-inventory';
import { useSaleFlow } from '@/pos/variant-sale/use-sale-flow';
import type { Customer, CustomerDraft } from '@/records/customer';
import type { StoreRecord } from '@/records/store';
import type { AuthUser } from '@/records/user';
import type { VariantPosDetail } from '@/records/variant';
import { useStoreCustomers } from '@/sales/customers/queries';
import { forgetUser } from '@/shell/session/end-session';
import { storeApi } from '@/stores/api';
import type { useOrderActions } from '@/suppliers/order/use-order-actions';
import {
  type EditForm,
  type OnScreen,
  Page,
  type PageName,
  type PageQuery,
  useOnScreen,
  type useSaleWindows,
  type useStockWindows,
  type useWaiting,
} from './pages';
import type { useWithdrawalPage } from './withdrawal-page';

interface Goods {
  variant: VariantPosDetail;
  quantity: number;
  price: number;
  /** Of the quantity: what is not there yet. */
  owed: number;
}

/** Everything a seller can do, without the pages around it. */
function useTill(store: StoreRecord) {
  const [goods, setGoods] = useState<Goods>();
  const [cartId, setCartId] = useState<string>();
  const [opened, setOpened] = useState<{ name: PageName; id: number }>();
  const [isCheckoutOpen, setCheckoutOpen] = useState(false);
  const variant = goods?.variant;
  const allocation = useInventorySale({
    variant,
    quantity: goods?.quantity ?? 0,
    sellingPrice: goods?.price,
    qtyBackordered: goods?.owed,
  });
  const flow = useSaleFlow({
    storeId: store.id,
    variant,
    sale: allocation,
    onDone: () => setGoods(undefined),
  });
  const { list, carts } = useCartEdits(store.id);
  const cart = carts.find(({ id }) => id === cartId);
  const cartSale = useCartSale(store.id, cart, { onSold: () => undefined, onCut: () => undefined });
  const deleteCart = useCartDelete(store.id);
  const customers = useStoreCustomers(store.id);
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
    customers,
    opened,
    /** Opens a page over the till; without one, the last is closed. */
    open: (name?: PageName, id = 0) => setOpened(name && { name, id }),
  };
}

type Till = ReturnType<typeof useTill>;
type Checkout = ReturnType<typeof useCheckout>;

/** What is on the screen at the moment. */
export interface Screen {
  till: Till;
  checkout?: Checkout;
  /** What the page about one record reads, and what can be done there. */
  query?: PageQuery;
  sale?: ReturnType<typeof useSaleWindows>;
  stock?: ReturnType<typeof useStockWindows>;
  form?: EditForm;
  waiting?: ReturnType<typeof useWaiting>;
  newCustomer?: (customer: CustomerDraft) => Promise<Customer>;
  order?: ReturnType<typeof useOrderActions>;
  withdrawal?: ReturnType<typeof useWithdrawalPage>;
}

function CheckoutWindow({ screen, onChange, ...options }: CheckoutOptions & OnScreen) {
  useOnScreen({ screen, onChange }, 'checkout', useCheckout(options));
  return null;
}

function NewCustomer({ till, storeId, ...place }: OnScreen & { till: Till; storeId: number }) {
  const { save, findMade } = useCustomerCreation(storeId, till.customers.data);
  const ask = useAsk();
  const create = (values: CustomerDraft) =>
    createOnce<CustomerDraft, Customer>({ ...findMade, values, create: () => save(values) }, ask);
  useOnScreen(place, 'newCustomer', create);
  return null;
}

function Pages({ store, screen, onChange }: OnScreen & { store: StoreRecord }) {
  const till = useTill(store);
  const place = { screen, onChange };
  useOnScreen(place, 'till', till);
  const { flow, cart, cartSale, cartCheckout, opened } = till;
  const { zero_payment_allowed } = store.settings;
  if (opened) return <Page key={`${opened.name} ${opened.id}`} {...opened} store={store} place={place} />;
  if (flow.dialogOf('customer').value) return <NewCustomer till={till} storeId={store.id} {...place} />;
  if (flow.draft && flow.dialogOf('sale').value) {
    return (
      <CheckoutWindow
        key="variant"
        {...place}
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
      {...place}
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
  user: AuthUser;
  /** Called when something else is on the screen. */
  onChange: () => void;
  /** Plays the host of messages and questions. */
  onAlert: (alert?: AlertInput) => void;
  /** A token of the sign-in service, for a session that has ended. */
  getServiceToken: () => Promise<string | null>;
}

/** Starts the app on the providers that selling needs. */
export function startApp({ store, user, onChange, onAlert, getServiceToken }: AppOptions) {
  const screen: Partial<Screen> = {};
  const cache = createQueryClient();
  const root = createRoot();
  const operations = new Proxy({} as AlertOperations, { get: () => onAlert });
  // Failed reads are told of here. They say nothing of what was sent.
  const ignore = () => undefined;
  configureAlertBridge({
    isAlertShowing: false,
    showAlert: onAlert,
    showSnackbar: onAlert,
    showBlockingAlert: onAlert,
    showNetworkAlert: ignore,
    showResponseAlert: ignore,
    dismissAlert: ignore,
    withdrawQuestion: ignore,
  });
  configureSessionRecovery({ isClerkSignedIn: () => true, getClerkToken: getServiceToken });
  setRequestOrganization(store.organization);
  const auth = { user, isLoggedIn: true, sessionToken: 'held', isAppLocked: false } as AuthContextValue;
  const site = { storeId: store.id, orgId: store.organization, currentStore: store } as SiteContextValue;

  const draw = (isOnline: boolean) =>
    root.render(
      <QueryClientProvider client={cache}>
        <AlertSlotsContext value={{ operations } as never}>
          <ConnectionContext value={{ ...CONNECTED, isOnline, isServerReachable: isOnline }}>
            <AuthContext value={auth}>
              <SiteContext value={site}>
                <Pages store={store} screen={screen} onChange={onChange} />
              </SiteContext>
            </AuthContext>
          </ConnectionContext>
        </AlertSlotsContext>
      </QueryClientProvider>,
    );
  draw(true);
  return {
    screen: screen as Screen,
    setOnline: draw,
    forgetUser: () => forgetUser(cache),
    close() {
      root.unmount();
      cache.clear();
    },
  };
}
