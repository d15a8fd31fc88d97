import { type SaleUnits, withBackorder, withQuantity, withReserved } from './sale-units';

const units = (quantity: number, fromReserved = 0, backordered = 0): SaleUnits => ({
  quantity,
  fromReserved,
  backordered,
});

test.each([
  ['a lower quantity gives back back-ordered units first', units(7, 2, 2), 6, units(6, 2, 1)],
  ['without back-ordered units it gives back reserved ones', units(5, 2), 4, units(4, 1)],
  ['a quantity within the free stock gives back both', units(7, 2, 2), 2, units(2)],
  ['a quantity above the chosen units is cut to them', units(5, 2), 100, units(5, 2)],
  ['a quantity above the stock from a link is not back-ordered', units(9), 8, units(3)],
])('of 3 in stock: %s', (_, before, wanted, after) => {
  expect(withQuantity(before, wanted, 3)).toEqual(after);
});

test('choosing reserved units resets the back-order', () => {
  const reserved = withReserved(2, 3);
  expect(reserved).toEqual(units(5, 2));
  expect(withBackorder(reserved, 4, 3)).toEqual(units(9, 2, 4));
  expect(withReserved(1, 3)).toEqual(units(4, 1));
});
