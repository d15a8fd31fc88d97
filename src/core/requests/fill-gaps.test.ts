import { fillGaps } from './fill-gaps';

test('missing fields get their defaults, and numbers sent as text become numbers', () => {
  const defaults = { id: 0, title: '', price: 0, image: null as string | null, isOpen: true, lines: [] as string[] };
  expect(fillGaps(defaults, { id: 7, title: null, price: '12.50', isOpen: false })).toEqual({
    id: 7,
    title: '',
    price: 12.5,
    image: null,
    isOpen: false,
    lines: [],
  });
  expect(fillGaps(defaults, null)).toEqual(defaults);
});
