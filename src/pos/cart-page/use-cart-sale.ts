import { useQueryClient } from '@tanstack/react-query';
import { Alert } from 'react-native';
import { useAsk } from '@/core/alerts/ask-here';
import { useAppSettings } from '@/core/display-settings';
import { lookAgain } from '@/core/look-again';
import { beforeSending, isNetworkError, isRefusal } from '@/core/requests/api-error';
import { tellAfterwards } from '@/core/requests/caller';
import { useMutation } from '@/core/use-mutation';
import { useResettableState } from '@/core/use-resettable-state';
import type { OfflineCart } from '@/records/cart';
import { COUNT_IN, tellCounted } from '@/sales/counted-meanwhile';
import { unitPrice } from '@/sales/line-price';
import { checkCartArrived, forgetCartSale, isCartUnanswered, lookUpCartSale } from '@/sales/sale-keys';
import { SALE_ONLINE_ONLY_MESSAGE } from '@/sales/use-sale-save';
import { cutLines, readStock } from '../carts/cart-stock';
import { agreedIn, getOfflineStoreCarts } from '../carts/offline-carts';
import {
  clearSoldItems,
  useCartCustomerRemoval,
  useCartSent,
  useCartsRenewal,
  useSyncCartWithVariants,
  useUnansweredCarts,
} from '../carts/use-store-carts';
import { isStillToSell, useMadeSale } from '../checkout/use-made-sale';
import { atCurrentPrices } from '../sale/current-prices';
import { generateSaleReference } from '../sale/references';
import { buildSaleDraft, type CheckoutValues, type SaleDraftItem, toDraftItem } from '../sale/sale-draft';
import { useMarkAsSold } from '../sale/use-mark-as-sold';

/** The stock could not be asked for, so the sale was not even tried. */
function notSent(error: unknown): never {
  throw isNetworkError(error) ? new Error(SALE_ONLINE_ONLY_MESSAGE, { cause: error }) : beforeSending(error);
}

const MAY_BE_SOLD = {
  title: 'This cart may be sold already',
  message: 'It was sent to be sold, and changed since. See whether that sale was made before you sell it again.',
  confirmLabel: 'Sell again',
  destructive: true,
};

interface CartSaleOptions {
  onSold: () => void;
  /** The stock no longer had all of it. */
  onCut: () => void;
  /** Where one can look whether it was sold before; none for whoever sees no sales. */
  onSeeSales?: () => void;
}

/** Makes one cart a sale, when the stock still has what is in it. */
export function useCartSale(
  storeId: number,
  cart: OfflineCart | undefined,
  { onSold, onCut, onSeeSales }: CartSaleOptions,
) {
  const { mutateAsync: noteSent } = useCartSent(storeId);
  const { mutateAsync: fitToStock } = useSyncCartWithVariants(storeId);
  const { mutate: onCustomerGone } = useCartCustomerRemoval(storeId);
  const unanswered = useUnansweredCarts(storeId);
  const renewCarts = useCartsRenewal(storeId);
  const made = useMadeSale();
  const ask = useAsk();
  const { formatAmount } = useAppSettings();
  const cache = useQueryClient();

  // What was agreed in the checkout stands as long as the cart holds the same goods.
  const content =
    cart && JSON.stringify([cart.id, cart.items.map(({ price, total_price, parts, is_listed, ...goods }) => goods)]);
  // A sale that may have been made is tried again at the prices that it was sent with.
  const agreed = cart && unanswered?.includes(cart.id) ? agreedIn(cart) : undefined;
  const asInCart = buildSaleDraft(agreed ?? (cart?.items ?? []).map(toDraftItem));
  const [draft, setDraft] = useResettableState(asInCart, content);
  const orderReference = cart?.title || generateSaleReference(storeId);
  const begunAt = new Date(cart?.created_at ?? 0).getTime();
  const { markAsSold, findUnanswered } = useMarkAsSold({
    sale: draft,
    customer_id: cart?.customer?.id,
    onCustomerGone,
    orderRef: orderReference,
    begunAt,
    cartId: cart?.id,
    clearAway,
  });

  /** What was agreed in a checkout that was given up ends with it. */
  function beginAnew() {
    setDraft(asInCart);
    if (!cart) return;
    void readStock(cache, storeId, cart.items).catch(() => undefined);
    void atCurrentPrices(cache, storeId, asInCart.items).catch(() => undefined);
  }

  async function clearAway() {
    if (!cart) return;
    await clearSoldItems(cache, storeId, cart).catch(() => {
      Alert.alert(
        'Sale completed',
        'The sale was completed, but this offline cart could not be cleared. Clear it manually before starting another sale from it.',
      );
    });
  }

  const changeItem = (changed: SaleDraftItem) =>
    setDraft(buildSaleDraft(draft.items.map((item) => (item.vid === changed.vid ? changed : item))));

  /** Nothing is sold at a price that was changed since: the checkout then shows what is asked for now. */
  async function requireCurrentPrices(staleTime?: number) {
    const items = await atCurrentPrices(cache, storeId, draft.items, staleTime);
    const changes = items.flatMap(({ label, total_price }, index) => {
      const before = draft.items[index]?.total_price;
      return before === total_price ? [] : `${label}: ${formatAmount(total_price)} instead of ${formatAmount(before)}`;
    });
    if (!changes.length) return;
    setDraft(buildSaleDraft(items));
    throw lookAgain(['Prices have changed. Look at the new total before you sell.', ...changes].join('\n'));
  }

  /** A refusal may be about a price that was fixed just then. */
  async function explainRefusal(error: unknown): Promise<never> {
    if (isRefusal(error)) await requireCurrentPrices(0);
    throw error;
  }

  /** What has to be agreed on again once the checkout begins anew. */
  const agreedPrices = () =>
    asInCart.items.flatMap((line, index) => {
      const now = draft.items[index] ?? line;
      const [listed, agreed] = [line, now].map((one) => formatAmount(unitPrice(one)));
      return now.is_listed || listed === agreed ? [] : `${line.label}: ${listed} each again, no longer ${agreed}`;
    });

  async function sellCart(values: CheckoutValues): Promise<boolean> {
    if (!cart) return false;
    const isThere = (await getOfflineStoreCarts(storeId)).some(({ id }) => id === cart.id);
    if (!isThere) throw lookAgain('This cart was sold or deleted meanwhile.');
    // A sale without an answer may have been made: what it took from the stock must not make it another one now.
    const earlier = await findUnanswered(values);
    if (earlier?.isAnew !== false && !(await isStillToSell(ask, new Date(cart.updated_at).getTime(), draft.items))) {
      await clearAway();
      onSold();
      return true;
    }
    await checkCartArrived(storeId, cart.id);
    const isTried = await isCartUnanswered(storeId, cart.id);
    if (!earlier && isTried) {
      const isAnother = await ask({ ...MAY_BE_SOLD, cancelLabel: onSeeSales ? 'See sales' : 'Cancel' });
      if (!isAnother && onSeeSales) {
        await lookUpCartSale(storeId, cart.id);
        onSeeSales();
      }
      if (!isAnother) return false;
      await forgetCartSale(storeId, cart.id);
    }
    if (!earlier && (await fitToStock(cart.id).catch(notSent))) {
      const message =
        'Inventory changed since this cart was prepared. The cart has been refreshed; review the quantities before confirming the sale.';
      const changes = [...(await cutLines(storeId, cart)), ...agreedPrices()];
      Alert.alert('Cart updated', [message, changes.join('\n')].filter(Boolean).join('\n\n'));
      const goods = cart.items.map(({ variant_id, title }) => ({ variant: variant_id, name: title }));
      tellAfterwards(tellCounted({ storeId, goods, begunAt }, COUNT_IN));
      onCut();
      return false;
    }
    // The same goods, sold without an answer from elsewhere, may have been another customer's.
    if (!earlier || !isTried) await requireCurrentPrices();
    // On a full device it can be sold all the same.
    await noteSent({ cart, agreed: draft.items }).catch(() => undefined);
    await made.tell(markAsSold(values).catch(explainRefusal));
    onSold();
    return true;
  }

  // Until all of this has ended no other cart can be sold, whose sale it would change.
  const { mutateAsync: sell, isPending: saving } = useMutation({
    mutationFn: (values: CheckoutValues) => sellCart(values).finally(renewCarts),
    meta: { isForm: true },
  });

  return {
    draft,
    beginAnew,
    orderReference,
    changeItem,
    sell,
    saving,
    made: made.window,
  };
}
