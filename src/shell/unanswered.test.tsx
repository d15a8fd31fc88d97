import { screen } from '@testing-library/react-native';
import { createBackend, openApp } from '@/testing/open-page';

const ADJUST = { method: 'POST', path: '/**/adjust/' } as const;

function openVariant() {
  const backend = createBackend();
  const variantId = backend.data.movements.find(({ store, damaged }) => store === 101 && damaged === 1)?.variant;
  return openApp(`/org/manager/product/variant/${variantId}?storeId=101`, { as: 'manager', backend });
}

async function count(page: Awaited<ReturnType<typeof openApp>>, units: number) {
  await page.press('Adjust Stock');
  await page.type(/^Set quantity to/, String(units));
  await page.press('Apply');
}

test('what got no answer before the app ended is told once, to whoever sent it', async () => {
  const page = await openVariant();
  page.backend.setFaults([{ ...ADJUST, drop: 'reply', times: 1 }]);
  await count(page, 7);
  await page.see(/^No answer came/);
  await page.restart();
  await page.see(/count of 7 \(.* ago\) This was sent and may have been done/);

  // Closed unread, it is told again.
  await page.restart();
  await page.see(/count of 7/);
  await page.press('OK');
  await page.restart();
  await page.see('Adjust Stock');
  expect(screen.queryByText(/count of 7/)).toBeNull();
});

test('of what was answered nobody is told that no answer came, however soon the app ended', async () => {
  const page = await openVariant();
  await count(page, 8);
  await page.see(/^Inventory updated/);
  await page.restart();
  await page.see('Adjust Stock');
  expect(screen.queryByText('No answer came')).toBeNull();
});
