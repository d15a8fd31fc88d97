import { useQueryClient } from '@tanstack/react-query';
import { Alert } from 'react-native';
import { isDeclined } from '@/core/alerts/report-failure';
import { dropRow } from '@/core/cache/paged-list';
import { LookAgainError, lookAgain } from '@/core/look-again';
import { failureText, isTurnedAway, orNone } from '@/core/requests/api-error';
import { useSiteContext } from '@/core/workspace/site-context';
import type { Sale } from '@/records/sale';
import type { SalePayload } from '@/records/sale-requests';
import { customerApi } from '@/sales/customers/api';
import { customerKeys } from '@/sales/customers/queries';
import { triedSale, unansweredSale } from '@/sales/sale-keys';
import { useSaleSave } from '@/sales/use-sale-save';
import { buildSalePayload, type CheckoutValues, type SaleDraft } from './sale-draft';
import { standsOtherwise } from './what-stands';

const UNANSWERED =
  'No answer came, so the sale may or may not have been made. Try again without changing it: this phone never makes it twice.';

type SaleToMake = {
  sale?: SaleDraft | null;
  customer_id?: number;
  /** They were deleted meanwhile: whoever holds them lets go, and the sale can be made without them. */
  onCustomerGone: (id: number) => unknown;
  /** None for a cart. */
  product?: { id: number } | null;
  orderRef: string;
  begunAt: number;
  cartId?: string;
  /** Removes what was sold from where it lay. It must not fail. */
  clearAway?: () => Promise<void>;
};

/** An earlier try may have made the sale, before it was corrected or even reversed: its seller reads how it stands. */
async function tellWhatStands(sale: Sale, sent: SalePayload) {
  const facts = standsOtherwise(sale, sent);
  if (!facts.length) return;
  const message = `It stands like this now: ${[sale.sale_ref, ...facts].filter(Boolean).join(', ')}.`;
  await new Promise<void>((resolve) => {
    Alert.alert('Your first try made this sale', message, undefined, { onDismiss: resolve });
  });
}

/** Turns what the checkout asked for into a sale. A failure says in its `message` what the seller should know. */
export function useMarkAsSold(options: SaleToMake) {
  const { sale, customer_id, onCustomerGone, product, orderRef, begunAt, cartId, clearAway } = options;
  const store = useSiteContext().storeId ?? 0;
  const cache = useQueryClient();
  const { mutateAsync } = useSaleSave(store);
  const terms = { title: orderRef, store, customer: customer_id, product: product?.id ?? 0 };
  const payloadOf = (values: CheckoutValues) => buildSalePayload(values, sale, terms);
  /** This very sale, if it was sent before and got no answer. If it was made, the stock has gone down by it already. */
  const findUnanswered = (values: CheckoutValues) =>
    unansweredSale(triedSale(store, payloadOf(values), { draft: sale, cartId }));

  async function checkCustomer(id: number, { payment_status }: SalePayload) {
    const isThere = await orNone(customerApi.detail(id)).catch(() => true);
    if (isThere) return;
    dropRow(cache, customerKeys.list(store), id);
    onCustomerGone(id);
    const debt = payment_status === 'partial' ? ', but nobody will know who owes the rest' : '';
    throw lookAgain(`This customer was deleted meanwhile. The sale can be made without one${debt}.`);
  }

  /** Gives nothing where it was there already, as the seller has said. */
  async function markAsSold(values: CheckoutValues): Promise<Sale | undefined> {
    const payload = payloadOf(values);
    const isRepeat = await findUnanswered(values);
    const made = await mutateAsync({ sale: payload, draft: sale, begunAt, cartId, clearAway }).catch(async (error) => {
      // Not sent, and told so.
      if (error instanceof LookAgainError || isDeclined(error)) throw error;
      // Whatever went wrong now, an earlier try may have made it.
      if (await findUnanswered(values)) {
        const isRefused = isTurnedAway(error.cause);
        throw new Error(isRefused ? failureText(error, '') : UNANSWERED, { cause: error });
      }
      if (customer_id && isTurnedAway(error)) await checkCustomer(customer_id, payload);
      throw error;
    });
    if (isRepeat && made) await tellWhatStands(made, payload);
    return made;
  }

  return { markAsSold, findUnanswered };
}
