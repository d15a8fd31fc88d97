import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { Alert } from 'react-native';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { useAsk } from '@/core/alerts/ask-here';
import { declined } from '@/core/alerts/report-failure';
import { useAppSettings } from '@/core/display-settings';
import { aliasDate } from '@/core/formats/dates';
import { counted } from '@/core/formats/text';
import { isRefusal } from '@/core/requests/api-error';
import { useInSight } from '@/core/use-in-sight';
import { useMutation } from '@/core/use-mutation';
import { useSiteContext } from '@/core/workspace/site-context';
import type { CartLine } from '@/records/cart';
import type { Customer } from '@/records/customer';
import type { VariantPosDetail } from '@/records/variant';
import { VARIANT_POS_DETAIL_STALE_TIME } from '@/stores/queries';
import { useCart } from '../carts/use-cart';
import type { CartPick } from '../checkout/add-to-cart-dialog';
import { isStillToSell, useMadeSale } from '../checkout/use-made-sale';
import { atCurrentPrices } from '../sale/current-prices';
import { generateSaleReference } from '../sale/references';
import {
  buildSaleDraft,
  type CheckoutValues,
  type SaleDraft,
  type SaleDraftItem,
  toDraftItem,
} from '../sale/sale-draft';
import { useMarkAsSold } from '../sale/use-mark-as-sold';
import { withPrice } from '../till/figures';
import type { Allocation } from './stock-card';

/** Of several sales without an answer, the page knows the last one. */
const lastOne = (sentAt: number) => ({
  title: 'Is this another one?',
  message: `The last sale (${aliasDate(sentAt, true)}) got no answer, and may have taken what is missing here. If you mean that very one, it counts only once. An earlier one that is missing is another one.`,
  confirmLabel: 'Another one',
  cancelLabel: 'The last one',
});

/** What the seller wants to do with the units. Each has a dialog of its own name. */
export type SaleAction = 'cart' | 'sale';
type Step = 'customer' | SaleAction;

interface SaleFlowOptions {
  storeId: number;
  /** Absent while it loads. */
  variant?: VariantPosDetail;
  sale: Allocation;
  /** The units are sold, or lie in a cart. */
  onDone: () => void;
}

/** From the two buttons to the end of the sale: who buys, then which cart, or the checkout. */
export function useSaleFlow({ storeId, variant, sale, onDone }: SaleFlowOptions) {
  const { showSnackbar } = useAlertOperations();
  const { formatAmount } = useAppSettings();
  const { addToCart } = useCart();
  const cache = useQueryClient();
  const rules = useSiteContext().currentStore?.settings;
  const [step, setStep] = useState<Step>();
  const [action, setAction] = useState<SaleAction>();
  const [line, setLine] = useState<CartLine>();
  const [draft, setDraft] = useState<SaleDraft>();
  const [customer, setCustomer] = useState<Customer>();
  /** When this sale was. */
  const [begun, setBegun] = useState(0);
  /** When the draft was sent, if no answer has come: it has to stay as it is. */
  const [unansweredSince, setUnansweredSince] = useState(0);
  const made = useMadeSale();
  const ask = useAsk();
  const orderReference = generateSaleReference(storeId);
  const product = variant && { id: variant.product_id, title: variant.product_title || variant.title };
  const { markAsSold, findUnanswered } = useMarkAsSold({
    sale: draft,
    customer_id: customer?.id,
    onCustomerGone: () => setCustomer(undefined),
    product,
    orderRef: orderReference,
    begunAt: begun,
  });

  // The sale may have begun with a price that the list knew. What was agreed on since holds only until prices are fixed.
  const item = draft?.items[0];
  const price = sale.effectiveUnitPrice;
  const known = sale.isFixedPrice ? item : line;
  const isOutdated = known !== undefined && known.price !== price && step !== undefined && !unansweredSince;
  const renewPrice = useEffectEvent(() => {
    if (!item) return;
    setLine(line && withPrice(line, price, true));
    // What was agreed on is not what the list asks.
    if (!sale.isFixedPrice && item.price !== line?.price) return;
    setDraft(buildSaleDraft([withPrice(item, price, true)]));
    Alert.alert('Price updated', `${item.label} costs ${formatAmount(price)} now, not ${formatAmount(item.price)}.`);
  });
  useEffect(() => {
    if (isOutdated) renewPrice();
  }, [isOutdated]);

  const { isInSight } = useInSight(step);
  /**
   * Whether the price was changed since, where a refusal may be about that: the page renews it, and says so, unless the
   * checkout was closed by then.
   */
  async function isRepriced(error?: unknown) {
    if (!item || (error && !isRefusal(error))) return false;
    const [now] = await atCurrentPrices(cache, storeId, [item], 0).catch(() => [item]);
    return now?.total_price !== item.total_price && isInSight();
  }

  /** Of the dialog of a step. One that closes late must not close the next. */
  const dialogOf = (own: Step) => ({
    value: step === own,
    onFalse: () => setStep((open) => (open === own ? undefined : open)),
  });

  async function start(wanted: SaleAction) {
    if (!variant) return;
    const wantedUnits = sale.availableForSale + sale.backorderedQty + sale.unallocatedQty;
    const next = sale.buildCartItem;
    // The last sale may have been made, and have taken all there was: only that one can be tried again.
    const isLast = !next && wanted === 'sale' && unansweredSince > 0 && draft?.quantity === wantedUnits;
    const isAnother = !isLast || (await ask(lastOne(unansweredSince)).catch(() => undefined));
    if (!isAnother) {
      if (isAnother === false) setStep('sale');
      return;
    }
    if (!next) {
      Alert.alert('Sale', sale.validationMessage || 'Enter a valid quantity.');
      return;
    }
    setAction(wanted);
    setBegun(Date.now());
    setLine(next);
    setDraft(buildSaleDraft([toDraftItem(next)]));
    setUnansweredSince(0);
    setCustomer(undefined);
    setStep(rules?.customer_tracking_enabled ? 'customer' : wanted);
  }

  const goOnWith = (buyer?: Customer) => {
    setCustomer(buyer);
    setStep(action);
  };

  function finish() {
    setLine(undefined);
    setDraft(undefined);
    onDone();
  }

  async function putInCart(pick: CartPick) {
    if (!line) return;
    const isMeant = await isStillToSell(ask, begun, [toDraftItem(line)]).catch(() => undefined);
    if (isMeant === undefined) return;
    if (!isMeant) {
      finish();
      return setStep(undefined);
    }
    const buyer = pick.customer ?? customer;
    const choice = { cart_id: pick.cartId, force_new: pick.forceNew, order_ref: pick.orderRef, customer: buyer };
    const cart = await addToCart([line], choice).catch(() => undefined);
    if (cart) {
      const message = `${counted(line.quantity, 'item')} added to ${cart.customer?.first_name || 'guest'}'s cart.`;
      showSnackbar({ title: 'Added to cart', message, variant: 'success' });
      finish();
    } else Alert.alert('Cart', 'Failed to add item to cart.');
    setStep(undefined);
  }

  // Until all of this has ended no other sale can be begun, which it would change.
  const { mutateAsync: sell, isPending: saving } = useMutation({
    mutationFn: async (values: CheckoutValues) => {
      const earlier = await findUnanswered(values);
      if (earlier?.isAnew !== false && !(await isStillToSell(ask, begun, draft?.items ?? []))) return finish();
      // The checkout may have stood open for hours.
      const isOld = Date.now() - begun > VARIANT_POS_DETAIL_STALE_TIME;
      if (isOld && !earlier && (await isRepriced())) throw declined();
      const sentAt = Date.now();
      setUnansweredSince(sentAt);
      const sending = markAsSold(values).catch(async (error) => {
        const isOpen = Boolean(await findUnanswered(values));
        setUnansweredSince(isOpen ? sentAt : 0);
        throw !isOpen && (await isRepriced(error)) ? declined() : error;
      });
      await made.tell(sending);
      finish();
    },
    meta: { isForm: true },
  });

  return {
    start,
    action,
    saving,
    product,
    line,
    draft,
    customer,
    begun,
    orderReference,
    dialogOf,
    goOnWith,
    putInCart,
    sell,
    changeItem: (changed: SaleDraftItem) => setDraft(buildSaleDraft([changed])),
    made: made.window,
  };
}

export type SaleFlow = ReturnType<typeof useSaleFlow>;
