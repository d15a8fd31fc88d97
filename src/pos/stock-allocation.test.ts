import type { InventoryRow } from '@/records/variant';
import { allocateStock, type SaleRequest, stockFigures } from './stock-allocation';

const variantWith = (stock: Partial<InventoryRow>, more: object = {}) => ({
  id: 7,
  title: 'Rice 5 kg',
  price: { cost: 6, initial: 8.7, final: 8 },
  inventory_stock: { available_qty: 3, reserved_qty: 4, ...stock } as InventoryRow,
  ...more,
});

const sell = (request: Partial<SaleRequest>, rules = { backorder_allowed: true }) =>
  allocateStock({ variant: variantWith({}), quantity: 5, ...request }, { rules, openedAt: 1, availableInCart: 2 });

const REMAINING = 'Use Sell from reserved or Back order stock for the remaining';

test.each([
  ['nobody chose other stock', {}, [3, 0, 0, 2], 3, `Only 3 units are currently available. ${REMAINING} 2 units.`],
  ['one of each chosen', { qtyFromReserved: 1, qtyBackordered: 1 }, [3, 1, 1, 0], 5, ''],
  ['more chosen than reserved', { quantity: 10, qtyFromReserved: 6, qtyBackordered: 3 }, [3, 4, 3, 0], 12, ''],
  ['less wanted than free', { quantity: 2, qtyFromReserved: 6 }, [2, 0, 0, 0], 9, ''],
  ['nothing wanted', { quantity: 0 }, [0, 0, 0, 0], 3, `Only 3 units are currently available. ${REMAINING} 0 units.`],
  ['no variant yet', { variant: undefined, quantity: 1 }, [0, 0, 0, 1], 0, /^Only 0 units .* 1 unit\.$/],
])('stock is split: %s', (_, request, split, maxQuantity, message) => {
  const { fromAvailable, fromReserved, backorderedQty, unallocatedQty, ...sale } = sell(request);
  expect([fromAvailable, fromReserved, backorderedQty, unallocatedQty]).toEqual(split);
  expect(sale).toMatchObject({ maxQuantity, canAddToCart: message === '', availableInCart: 2 });
  expect(sale.validationMessage).toEqual(message instanceof RegExp ? expect.stringMatching(message) : message);
  expect(Boolean(sale.buildCartItem)).toBe(message === '');
});

test('half a unit is not sold', () => {
  expect(sell({ quantity: 2.5 }).buildCartItem).toBeUndefined();
});

test('without backorders only free units are sold', () => {
  const sale = sell(
    { variant: variantWith({ available_qty: 1 }), quantity: 2, qtyFromReserved: 1, qtyBackordered: 1 },
    { backorder_allowed: false },
  );
  expect(sale).toMatchObject({ maxQuantity: 1, validationMessage: 'Only 1 unit available for this sale.' });
});

test('a line says where its units come from', () => {
  expect(sell({ qtyFromReserved: 1, qtyBackordered: 1 }).buildCartItem).toMatchObject({
    id: 'cart-7-1',
    quantity: 5,
    available_qty: 4,
    reserved_qty: 4,
    qty_from_reserved: 1,
    backordered_qty: 1,
    delivered_qty: 0,
    stock_available_qty: 3,
  });
});

test.each([
  ['the first price', {}, {}, 8.7, 26.1],
  ['the last price, where there is no first one', {}, { price: { cost: 6, initial: 0, final: 8 } }, 8, 24],
  ['a price that was agreed', { sellingPrice: 8.4 }, {}, 8.4, 25.2],
  ['never less than nothing', { sellingPrice: -5 }, {}, 0, 0],
  ['the last price of a fixed one', { sellingPrice: 5 }, { is_fixed_price: true }, 8, 24],
])('three are sold at %s', (_, request, more, effectiveUnitPrice, totalPrice) => {
  const sale = sell({ variant: variantWith({}, more), quantity: 3, ...request });
  expect(sale).toMatchObject({ effectiveUnitPrice, totalPrice });
});

test('stock runs low at its threshold, or at that of the variant once it is to be sold', () => {
  const left = (quantity: number, variant: SaleRequest['variant']) => {
    const { newAvailableQty, lowStock, outOfStock } = sell({ quantity, variant });
    return [newAvailableQty, lowStock, outOfStock];
  };
  const ten = variantWith({ available_qty: 10, low_stock_threshold: 3 });
  expect([6, 7, 10].map((quantity) => left(quantity, ten))).toEqual([
    [4, false, false],
    [3, true, false],
    [0, true, true],
  ]);
  const own = variantWith({ available_qty: 2, low_stock_threshold: 0 }, { low_threshold: 2 });
  expect(left(0, own)).toEqual([2, true, false]);
  expect(stockFigures(own)).toMatchObject({ availableQty: 2, lowStock: false, availableForSale: 6, totalPrice: 17.4 });
  expect(stockFigures()).toMatchObject({ availableQty: 0, lowStock: true, outOfStock: true, unitPrice: 0 });
});
