import { screen } from '@testing-library/react-native';
import { createBackend, openPage } from '@/testing/open-page';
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
