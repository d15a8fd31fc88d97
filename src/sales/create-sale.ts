import { confirm } from '@/core/alerts/confirm';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { aliasDate } from '@/core/formats/dates';
import { isNoReply } from '@/core/requests/api-error';
import type { Sale } from '@/records/sale';
import type { SalePayload } from '@/records/sale-requests';
import { salesApi } from './api';
import { forgetSaleIdempotencyKey, rememberSaleIdempotencyKey, saleCreateFingerprint } from './sale-keys';

const BEFORE_REPEAT_MS = 1000;
/** By then the next customer may well buy the same. */
const SAME_CUSTOMER_MS = 15 * 60_000;

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** The backend looked at the sale and made none. Any other failure leaves open what came of an earlier try. */
const isRefusal = (error: unknown) => [400, 422].includes(getQueryErrorStatus(error) ?? 0);

/** The call was turned away: nothing came of this try. A backend that failed may have made the sale before. */
function isTurnedAway(error: unknown): boolean {
  const status = getQueryErrorStatus(error) ?? 0;
  return status >= 400 && status < 500;
}

/** Where the answer got lost, the backend is asked again under the same key, and says what came of the sale. */
async function send(storeId: number, sale: SalePayload, key: string): Promise<Sale> {
  try {
    return await salesApi.create(storeId, sale, key);
  } catch (lost) {
    if (!isNoReply(lost)) throw lost;
    await wait(BEFORE_REPEAT_MS);
    return salesApi.create(storeId, sale, key).catch((error) => {
      throw isRefusal(error) ? error : lost;
    });
  }
}

/** Whether a sale that was first tried long ago was made then, and not only now. */
function wasMadeThen({ sold_at }: Sale, since: number): boolean {
  const now = Date.now();
  // The backend's clock may differ from ours, so the nearer moment counts.
  return now - since > SAME_CUSTOMER_MS && Date.parse(sold_at) < (since + now) / 2;
}

const isAnotherOne = ({ sold_at }: Sale) =>
  confirm({
    title: 'Already sold',
    message: `The same sale was made before (${aliasDate(sold_at, true)}), only its answer got lost. Is this another one?`,
    confirmLabel: 'Sell it again',
    cancelLabel: 'No, the same',
  });

/**
 * Makes a sale once, however often it is sent until an answer comes. `clearAway` removes what it was made from: should
 * the app end before that, the sale is still known when it is tried again.
 */
export async function createSale(storeId: number, sale: SalePayload, clearAway?: () => Promise<void>): Promise<Sale> {
  const fingerprint = saleCreateFingerprint(storeId, sale);
  const { key, since, isRepeat } = await rememberSaleIdempotencyKey(fingerprint);
  let made: Sale;
  try {
    made = await send(storeId, sale, key);
  } catch (error) {
    if (isRefusal(error) || (!isRepeat && isTurnedAway(error))) await forgetSaleIdempotencyKey(fingerprint);
    throw error;
  }
  if (wasMadeThen(made, since) && (await isAnotherOne(made))) {
    await forgetSaleIdempotencyKey(fingerprint);
    return createSale(storeId, sale, clearAway);
  }
  await clearAway?.();
  // The seller hears of the sale first. Whatever is sold next waits for this.
  void forgetSaleIdempotencyKey(fingerprint);
  return made;
}
