import { act, screen, waitFor } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { ExpenseFormRoute } from '@/expenses/form/expense-form-page';
import { useOrg } from '@/organizations/use-org';
import { SaleDetailContent } from '@/sales/detail/sale-detail-page';
import { useStore } from '@/stores/use-store';
import { SupplierCatalogBrowsePage } from '@/suppliers/catalogue/catalog-browse-page';
import { SupplierThreadPage } from '@/suppliers/messages/thread-page';
import { PurchaseOrdersPage } from '@/suppliers/orders-list/purchase-orders-page';
import { createBackend, openPage } from '@/testing/open-page';
import type { Backend } from '../../dev-backend/backend';
import { saleTotals } from '../../dev-backend/sales/totals';

const STORE = 101;

type Opened = Awaited<ReturnType<typeof openPage>>;

let switchOrg: ReturnType<typeof useOrg>['switchOrg'];
let switchStore: ReturnType<typeof useStore>['switchStore'];

/** A page that stays open while its user is led into another business or store. */
const withSwitch = (Page: ComponentType) => () => {
  switchOrg = useOrg().switchOrg;
  switchStore = useStore().switchStore;
  return <Page />;
};

const unpaidSale = ({ data }: Backend) =>
  data.sales.where('store', STORE).find((sale) => {
    const { status, amount_due } = saleTotals(data, sale);
    return status === 'active' && amount_due > 10;
  });

type Case = {
  page: ComponentType;
  params?: (backend: Backend) => object;
  enter: (page: Opened) => Promise<unknown>;
  button: string;
};

test.each(
  Object.entries<Case>({
    'an expense': {
      page: ExpenseFormRoute,
      enter: async ({ type, press }) => {
        await type('Title', 'Diesel');
        await type('Amount', '45000');
        await press('Category');
        await press('Transport');
      },
      button: 'Record expense',
    },
    'a payment': {
      page: SaleDetailContent,
      params: (backend) => ({ saleId: unpaidSale(backend)?.id, storeId: STORE }),
      enter: async ({ type, press }) => {
        await press('Add record');
        await press('Record payment');
        await type('Enter payment amount', '5');
      },
      button: 'Save record',
    },
    'a message': {
      page: SupplierThreadPage,
      params: ({ data }) => ({ threadId: data.threads.all()[0]?.id }),
      enter: ({ type }) => type('Message', 'Thank you!'),
      button: 'Send',
    },
  }),
)(
  '%s that was begun in one business is sent only there, and the way back is offered',
  async (_, { page: Page, params, enter, button }) => {
    const backend = createBackend();
    const marina = backend.data.organizations.find(({ name }) => name === 'Marina Imports')?.id ?? 0;
    const page = await openPage(withSwitch(Page), { as: 'owner', backend, params: params?.(backend) });
    await enter(page);
    await act(() => switchOrg(marina));
    await page.press(button);
    await page.see('This was begun in Acme Stores. Switch back to save it.');
    const sent = () => page.asked().filter((call) => /^(POST|PATCH) \/(organizations|stores)\//.test(call));
    expect(sent()).toEqual([]);

    await page.press('Switch back');
    const { users } = page.backend.data;
    await waitFor(() => expect(users.find(({ email }) => email === 'owner@acme.example')?.store).toBe(STORE));
    await waitFor(() => expect(screen.queryByText('Switch back')).toBeNull());
    await page.press(button);
    await waitFor(() => expect(sent()).toHaveLength(1));
  },
);

test.each(
  Object.entries<Case>({
    'an order': {
      page: PurchaseOrdersPage,
      enter: async ({ press }) => {
        await press('New purchase order');
        await press('Supplier');
        await press('Balogun Wholesale');
        await press('Catalog item');
        await press('Melamine plate · White (950.00)');
      },
      button: 'Create draft',
    },
    'an import': {
      page: SupplierCatalogBrowsePage,
      params: ({ data }) => ({
        supplierOrgId: data.organizations.find(({ name }) => name === 'Balogun Wholesale')?.id,
      }),
      enter: ({ press }) => press(/^5 yd · Wholesale/),
      button: 'Import (1)',
    },
  }),
)('%s that was begun in one store is made there, and says so', async (_, { page: Page, params, enter, button }) => {
  const backend = createBackend();
  const annex = backend.data.stores.find(({ name }) => name === 'Annex')?.id ?? 0;
  const page = await openPage(withSwitch(Page), { as: 'owner', backend, params: params?.(backend) });
  await enter(page);
  await act(() => switchStore(annex));
  await page.see('Store: Main, not Annex, where you work');
  await page.press(button);
  const sent = () =>
    backend.calls.filter(({ method, path }) => method === 'POST' && path.startsWith('/organizations/'));
  await waitFor(() => expect(sent()).toMatchObject([{ body: { store_id: STORE } }]));
});
