/*
 * Runs the formatting helpers and the tables they look things up in against fixed outputs. The
 * expected amounts are written for a device whose language is English. The chosen number format
 * and the clock are shared with the other tests, so the tests that change them set them back at
 * their end.
 */
import { getColorLabel, getColorValue } from '@/core/tables/colors';
import { countryList } from '@/core/tables/countries';
import { getCityList, nigeriaStates } from '@/core/tables/nigeria-states';
import { setRuntimeNumberFormat } from '@/core/tables/number-format';
import { formatAddress } from './address';
import { getContrastColor } from './color-text';
import { aliasDate } from './dates';
import { appendToFormData } from './form-data';
import { getMediaUrl } from './media';
import { formatPrice, roundMoney } from './money';
import { getUserName } from './people';
import { readsAlike } from './reads-alike';
import { cutText, ellipsizeString } from './text';
import { getVariantLabel } from './variants';

describe('money', () => {
  // `Intl` places the sign in the full form, so -50 reads "-₦50"; the compact form puts the mark
  // before a finished number, so -1500 reads "₦-1.5K". "WXYZ" is not a three-letter code, so
  // `Intl` throws and the fallback writes two fixed decimals.
  test.each([
    [1234.567, undefined, undefined, '₦1,234.57'],
    [1234.5, '', undefined, '₦1,234.5'],
    [-50, 'ngn', undefined, '-₦50'],
    ['2000', 'USD', undefined, '$2,000'],
    [1_500_000, undefined, true, '₦1.5M'],
    [-1500, undefined, true, '₦-1.5K'],
    [999.5, undefined, true, '₦999.5'],
    [0, undefined, true, '₦0'],
    [12, 'WXYZ', undefined, 'WXYZ12.00'],
    [null, undefined, undefined, ''],
    ['no number', undefined, undefined, ''],
  ])('%p in %p, compact %p, reads %p', (amount, currency, compact, text) => {
    expect(formatPrice(amount, currency, compact)).toBe(text);
  });

  test('an amount follows the chosen number format only on request', () => {
    // The first call below keeps the default `false` and ignores this setting; the second passes
    // null and so reads it.
    setRuntimeNumberFormat('compact');
    expect([formatPrice(2000), formatPrice(2000, 'NGN', null)]).toEqual(['₦2,000', '₦2K']);
    setRuntimeNumberFormat('full');
  });

  test.each([
    [1.255, 1.26],
    [-1.005, -1.01],
    [0.1 + 0.2, 0.3],
    [3 * 33.335, 100.01],
    [1e-9, 0],
    [0.3 - (0.1 + 0.2), 0],
    [123456789.125, 123456789.13],
  ])('%p is rounded to %p', (value, rounded) => {
    // `toBe` tells 0 from -0, so this also checks the sign: 0.3 - (0.1 + 0.2) is a tiny negative
    // number that would round to -0.
    expect(roundMoney(value)).toBe(rounded);
  });
});

test('a multipart body repeats list fields, sends nested records as JSON and leaves out missing values', () => {
  const sent: [string, unknown][] = [];
  // The mock only records each call, so the photo can be compared as a plain object; a web
  // `FormData` would turn it into a string.
  jest.spyOn(FormData.prototype, 'append').mockImplementation((name, value) => void sent.push([name, value]));
  const photo = { uri: 'file:///photo.jpg', name: 'photo.jpg', type: 'image/jpeg' };
  appendToFormData({
    none: null,
    ids: [1, 2],
    empty: [],
    address: { city: 'jos' },
    open: false,
    lines: [{ a: 1 }],
    photo,
  });
  expect(sent).toEqual([
    ['ids', '1'],
    ['ids', '2'],
    ['address', '{"city":"jos"}'],
    ['open', 'false'],
    ['lines', '{"a":1}'],
    ['photo', photo],
  ]);
});

// The size goes before the last dot of the path: "a.b.png" becomes "a.b_small.png", while the dot
// in "?v=1.2" is left alone. A path without an extension has no place for a size and stays.
test.each([
  ['logos/a.b.png', undefined, 'http://backend.test/api/media/logos/a.b_small.png'],
  ['/media/a.png', 'thumbnail', 'http://backend.test/api/media/a_thumbnail.png'],
  ['a.png', 'large', 'http://backend.test/api/media/a.png'],
  ['https://cdn.test/a.png?v=1.2', 'small', 'https://cdn.test/a_small.png?v=1.2'],
  ['https://cdn.test/logo', 'small', 'https://cdn.test/logo'],
  [{ uri: 'blob:1' }, 'thumbnail', 'blob:1'],
  [7, 'small', ''],
])('the picture %p at size %p is loaded from %p', (value, size, url) => {
  expect(getMediaUrl(value, size)).toBe(url);
});

test('0.5 and 1 are different values', () => {
  const litres = (value: number) =>
    getVariantLabel({ id: 1, attributes: ['volume', 'color', 'size'], volume: { value, unit: 'L' }, color: '#ff0000' });
  expect(litres(0.5)).toBe('volume: 0.5 L, color: Red, size: -');
  expect(litres(1)).toBe('volume: 1 L, color: Red, size: -');
});

test('the tables of countries and colours are complete', () => {
  expect(countryList).toHaveLength(248);
  expect(countryList.find(({ code }) => code === 'NG')).toMatchObject({
    currency: 'NGN',
    symbol: '₦',
    timezone: 'Africa/Lagos',
  });
  expect(nigeriaStates.flatMap(({ cities }) => cities)).toHaveLength(433);
  expect(getCityList('LA')).toContainEqual({ label: 'Lagos Island', value: 'lagos_island' });
  // Both joiners become a space and only the first letter is raised, hence "Lagos island" here but
  // "Lagos Island" in the table.
  for (const city of ['lagos_island', 'lagos-island']) {
    expect(formatAddress({ street: ' 1 Allen ', city, state: 'LA' })).toBe('1 Allen, Lagos island, Lagos state');
  }
});

test('"Yesterday" depends on the date, not on the hours passed', () => {
  // At half past midnight, 23:50 is only 40 minutes ago, yet on the day before. The start of May
  // 11 lies ahead on another day, so it reads as a date and not as now.
  jest.useFakeTimers({ now: new Date(2026, 4, 10, 0, 30) });
  const times = [
    new Date(2026, 4, 10, 0, 10),
    new Date(2026, 4, 9, 23, 50),
    new Date(2026, 4, 11),
    new Date(2026, 4, 2),
  ];
  expect(times.map((time) => aliasDate(time, true))).toEqual([
    '20 minutes ago',
    'Yesterday',
    'May 11, 2026',
    'May 2, 2026',
  ]);
  expect(aliasDate(new Date(2026, 4, 10, 0, 10))).toBe('20 minutes');
  // A sale made just now, by a backend whose clock is ahead.
  expect(aliasDate(new Date(2026, 4, 10, 0, 32), true)).toBe('a few seconds ago');
  jest.useRealTimers();
});

test('a stored colour shows its name, whether it was stored as a name or a value', () => {
  expect([' RED ', '#ff0000', 'aqua', '', undefined].map(getColorLabel)).toEqual(['Red', 'Red', 'aqua', '', undefined]);
  expect(['Magenta', '#123456'].map(getColorValue)).toEqual(['#FF00FF', '#123456']);
});

test('the text on a colour can be read', () => {
  // Yellow weighs 0.886, above the limit of 0.6, and #00f only 0.114.
  expect(['Yellow', '#00f', 'nonsense'].map(getContrastColor)).toEqual(['#111827', '#FFFFFF', '#111827']);
});

test('a text is never cut through the middle of an emoji', () => {
  // An emoji takes two code units: a cut after five units would split the first one, and twenty
  // emojis are 40 units but 20 characters, just within the limit.
  expect(cutText('Ada 🎉🎉', 5)).toBe('Ada 🎉');
  expect(ellipsizeString('🎉'.repeat(20))).toBe('🎉'.repeat(20));
  expect(ellipsizeString('🎉'.repeat(21))).toBe(`${'🎉'.repeat(10)}...${'🎉'.repeat(10)}`);
});

test('a person without a full name shows the next best name', () => {
  const people = [{ display_name: 'ADA OBI' }, { last_name: 'obi' }, { email: 'ada@acme.example' }, {}, null];
  expect(people.map(getUserName)).toEqual(['Ada obi', 'Obi', 'Ada@acme.example', 'User', '']);
});

// "0803" stays a text because of its leading zero, while "803" becomes a number. The two 18-digit
// codes would be equal as numbers, so they are compared as texts. A query is ignored only after a
// file extension, and a time only at midnight.
test.each<[stored: unknown, entered: unknown, isAlike: boolean]>([
  [500, '500.00', true],
  [' Diesel\r\nfor the van', 'Diesel\nfor the van ', true],
  [null, '', true],
  [{ unit: 'kg', value: 2 }, { value: '2', unit: 'kg', note: '' }, true],
  ['0803', '803', false],
  ['1234567890123.45', 1234567890123.45, true],
  ['340123450000000017', '340123450000000018', false],
  ['2027-03-31T00:00:00Z', '2027-03-31', true],
  ['2027-03-31T08:00:00Z', '2027-03-31', false],
  ['https://files.example/a.jpg?signature=1', 'https://files.example/a.jpg?signature=2', true],
  ['https://files.example/a.jpg?signature=1', 'https://files.example/b.jpg?signature=1', false],
  ['https://shop.example/?page=1', 'https://shop.example/?page=2', false],
])('%j and %j read alike: %s', (stored, entered, isAlike) => {
  expect(readsAlike(stored, entered)).toBe(isAlike);
});
