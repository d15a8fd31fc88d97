import { type SaleUnits, withBackorder, withQuantity, withReserved } from './sale-units';

const units = (quantity: number, fromReserved = 0, backordered = 0): SaleUnits => ({
  quantity,
  fromReserved,
  backordered,
});

test.each([
  ['less gives back what is not there yet', units(7, 2, 2), 6, units(6, 2, 1)],
  ['then what is held for others', units(5, 2), 4, units(4, 1)],
  ['both, when it is much less', units(7, 2, 2), 2, units(2)],
  ['more than was asked for is not to be had', units(5, 2), 100, units(5, 2)],
  ['what the link asked for is no back-order', units(9), 8, units(3)],
])('of 3 in stock: %s', (_, before, wanted, after) => {
  expect(withQuantity(before, wanted, 3)).toEqual(after);
});

test('choosing reserved units resets the back-order', () => {
  const reserved = withReserved(2, 3);
  expect(reserved).toEqual(units(5, 2));
  expect(withBackorder(reserved, 4, 3)).toEqual(units(9, 2, 4));
  expect(withReserved(1, 3)).toEqual(units(4, 1));
});
