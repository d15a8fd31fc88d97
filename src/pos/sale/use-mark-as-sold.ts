import { useAppSettings } from '@/core/display-settings';
import { useSiteContext } from '@/core/workspace/site-context';
import { useSaleSave } from '@/sales/changes';
import { isSaleUnanswered, saleCreateFingerprint, thingOfCart } from '@/sales/sale-keys';
import { buildSalePayload, type CheckoutValues, type SaleDraft } from './sale-draft';

/** Its seller may have gone on to the next by now. */
const unansweredMessage = (amount: string) =>
  `No answer came, so the sale of ${amount} may or may not have been made. Try again without changing it: it is never made twice.`;

type SaleToMake = {
  sale?: SaleDraft | null;
  customer_id?: number;
  /** None for a cart. */
  product?: { id: number } | null;
  orderRef: string;
  cartId?: string;
  /** Removes what was sold from where it lay. It must not fail. */
  clearAway?: () => Promise<void>;
};

/** Turns what the checkout asked for into a sale. A failure says in its `message` what the seller should know. */
export function useMarkAsSold({ sale, customer_id, product, orderRef, cartId, clearAway }: SaleToMake) {
  const store = useSiteContext().storeId ?? 0;
  const { mutateAsync, isPending } = useSaleSave(store, { draft: sale, cartId, clearAway });
  const { formatAmount } = useAppSettings();
  const terms = { title: orderRef, store, customer: customer_id, product: product?.id ?? 0 };
  const payloadOf = (values: CheckoutValues) => buildSalePayload(values, sale, terms);
  /** Whether this very sale was sent before and got no answer. If it was made, the stock has gone down by it already. */
  const isUnanswered = (values: CheckoutValues) =>
    isSaleUnanswered(saleCreateFingerprint(store, payloadOf(values)), thingOfCart(store, cartId));
  return {
    markAsSold: (values: CheckoutValues) =>
      mutateAsync(payloadOf(values)).catch(async (error) => {
        // Whatever went wrong now, an earlier try may have made it.
        throw (await isUnanswered(values))
          ? new Error(unansweredMessage(formatAmount(sale?.total_price)), { cause: error })
          : error;
      }),
    isUnanswered,
    saving: isPending,
  };
}
