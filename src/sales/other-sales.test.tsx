import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
import { saleForm, saleLine } from '../../dev-backend/sales/testing';
import { multipart, signedIn } from '../../dev-backend/testing';
import { SaleDetailContent } from './detail/sale-detail-page';

const STORE = 101;

/** A customer has two open sales of the same pots, and a colleague has recorded something on the other one. */
async function open(theirs: { amount: number; units: number }) {
  const backend = createBackend({ clock: () => Date.now() });
  const { call } = signedIn(backend, 'manager');
  const [customer] = backend.data.customers.filter(({ store }) => store === STORE);
  const sell = async (key: string) => {
    const pots = saleLine(30_001, 2, 100, { delivered_qty: 0, reserved_qty: 2 });
    const terms: Parameters<typeof saleForm>[2] = {
      amount_paid: 10,
      payment_status: 'partial',
      fulfillment_status: 'reserved',
      customer: customer?.id,
    };
    return (await call('POST', `/stores/${STORE}/sales/`, saleForm(STORE, [pots], terms), { 'Idempotency-Key': key }))
      .body;
  };
  const [own, other] = [await sell('own'), await sell('other')];
  const record = multipart({
    amount: String(theirs.amount),
    qty_by_item_id: JSON.stringify({ [other.items[0].id]: theirs.units }),
    total_qty: String(theirs.units),
    payment_method: 'transfer',
    delivery_method: 'pickup',
    status: 'active',
    amount_paid: '0',
    amount_due: '0',
  });
  await call('POST', `/stores/${STORE}/sales/${other.id}/record/`, record, { 'Idempotency-Key': 'theirs' });
  const page = await openPage(SaleDetailContent, {
    as: 'cashier',
    backend,
    params: { saleId: own.id, storeId: STORE },
  });
  await page.press('Add record');
  return { ...page, other };
}

test.each([
  [50, true],
  [60, false],
])(
  'a payment of 50, and of %i by a colleague on another sale of the customer: is it told? %s',
  async (amount, isTold) => {
    const { press, type, see, other } = await open({ amount, units: 0 });
    await press('Record payment');
    await type('Enter payment amount', '50');
    await press('Save record');
    await see('Payment recorded successfully.');
    if (isTold) await see(new RegExp(`${other.sale_ref}, Payment, ₦50 transfer.*One of these is yours`, 's'));
    else {
      await new Promise((resolve) => setTimeout(resolve, 500));
      expect(screen.queryByText('Entered meanwhile')).toBeNull();
    }
  },
);

test('goods that a colleague has handed over on another sale of the customer are told', async () => {
  const { press, see, other } = await open({ amount: 0, units: 1 });
  for (const button of ['Record delivery', /^More /, 'Save record']) await press(button);
  await see(new RegExp(`${other.sale_ref}, Delivery, 1 unit.*One of these is yours`, 's'));
});
