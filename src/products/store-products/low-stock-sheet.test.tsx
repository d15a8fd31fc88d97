import { screen } from '@testing-library/react-native';
import { HomePage } from '@/home/home-page';
import { createBackend, openPage } from '@/testing/open-page';
import { lowStock } from '../../../dev-backend/products/records';
import { LowStockSheet } from './low-stock-sheet';

// The package's own mock doesn't support a default import.
jest.mock('@gorhom/bottom-sheet', () => ({ ...jest.requireActual('@gorhom/bottom-sheet/mock'), __esModule: true }));

const Stock = () => <LowStockSheet storeId={101} open setOpen={() => undefined} />;

test('a low-stock list that failed to load is not shown as empty', async () => {
  const backend = createBackend();
  backend.setFaults([{ path: '/stores/*/inventory/low-stock/', status: 500, times: 3 }]);
  const { see, press } = await openPage(Stock, { as: 'manager', backend });
  await see('This list could not be loaded.');
  expect(screen.queryByText('No low-stock products')).toBeNull();
  await press('Try again');
  await see(/are running low$/);
});

test('the low-stock list is loaded at each opening', async () => {
  const page = await openPage(HomePage, { as: 'owner' });
  const { data } = page.backend;
  const before = lowStock(data, [101]);
  await page.see(String(before.length));
  const [restocked, soldOut] = [true, false].map((wasLow) =>
    data.shelves
      .where('store', 101)
      .find((shelf) => before.some(({ variant }) => variant.id === shelf.variant) === wasLow),
  );
  Object.assign(restocked ?? {}, { low_stock_threshold: -1 });
  Object.assign(soldOut ?? {}, { low_stock_threshold: 4321 });
  expect(lowStock(data, [101])).toHaveLength(before.length);
  await page.press(/^Low stock/);
  await page.see('4321');
});
