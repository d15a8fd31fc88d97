/*
 * Tests the helpers for text, files, lists and variants. The first two tests are tables of a
 * result and its expected value. Their calls run while the tables are built, so a helper that
 * throws stops the whole file and not just one case. The last two tests cover nested records and
 * variants.
 */
import { formatMoney } from './amounts';
import { extractColorFromTitle, extractColorValue, removeColorMetadata } from './color-text';
import { formatDuration, parseDuration } from './durations';
import { getFileSize, validateFile } from './files';
import { convertStringToHTML, convertToString } from './html';
import { getPriceRange, isSubsetDeep } from './lists';
import { formaTelIntl, formatPriceWithCommas, formatTel, formatWithPattern, validateExpiryDate } from './typed-text';
import { validateVariantInput } from './variant-entry';
import { pluralize, replaceContent, trimStr } from './words';

// In the second row the quote ends the address, so the rest stays outside the link as escaped
// text. In the last row the typed tag is escaped, but the line break becomes a real one, which
// works only if escaping comes first.
test.each([
  [convertStringToHTML('<img src=x onerror=alert(1)>'), '&lt;img src=x onerror=alert(1)&gt;'],
  [
    convertStringToHTML('see https://a.test/?b=1&c=2"onclick="x'),
    'see <a href="https://a.test/?b=1&amp;c=2">https://a.test/?b=1&amp;c=2</a>&quot;onclick=&quot;x',
  ],
  [
    convertStringToHTML('0803 123 4567, ada@acme.example'),
    '<a href="tel:08031234567">0803 123 4567</a>, <a href="mailto:ada@acme.example">ada@acme.example</a>',
  ],
  [convertToString('Hello <b>\n@Ada: you'), '<small><b>@Ada:</b></small> Hello &lt;b&gt;<br /> you'],
])('typed text never becomes markup: %p', (html, expected) => {
  expect(html).toBe(expected);
});

// The row for `formatMoney` expects "0" to look like an empty amount and "abc" to give no text;
// `slice(-8)` leaves out what stands before the digits. "31/13/99" shows that the month comes
// second. An emoji takes two UTF-16 units, so position 6 in "Ada 🎉!" lies right behind it and both
// units have to go. In the price range NaN must be skipped, or it would spoil the minimum and
// maximum.
test.each([
  [formatPriceWithCommas('1234567.8.91x'), '1,234,567.89'],
  [formatPriceWithCommas('12.'), '12.'],
  [
    [formatMoney('0'), formatMoney('abc'), formatMoney('1,234.5').slice(-8)],
    [formatMoney(''), '', '1,234.50'],
  ],
  [formatWithPattern('ab12345', '00-00 000'), 'ab-12 345'],
  [formatTel('08031234567'), '0803 123 4567'],
  [formaTelIntl('234803123456'), '2348 031 2345 6'],
  [validateExpiryDate('31/13/99'), 'Invalid month'],
  [validateExpiryDate('31/12/20'), 'Item expired'],
  [validateExpiryDate('31/12/99'), true],
  [formatDuration(1.5, 'h'), '1hr 30min'],
  [formatDuration(61, 'd'), '2months 1day'],
  [parseDuration('3 04:05:06'), { days: '3', hours: '04', minutes: '05', seconds: '06' }],
  [parseDuration('45'), { days: '00', hours: '00', minutes: '00', seconds: '45' }],
  [['box', 'city', 'knife', 'day', 'datum'].map(pluralize), ['boxes', 'cities', 'knives', 'days', 'data']],
  [extractColorValue('Shirt, color: rgb(1, 2, 3), size M'), 'rgb(1, 2, 3)'],
  [removeColorMetadata('Shirt, color: #fff , size M'), 'Shirt, size M'],
  [
    [extractColorFromTitle('Shirt #00f'), extractColorFromTitle('Shirt #00f', true)],
    [null, '#00f'],
  ],
  [trimStr('Ada 🎉🎉', 5), 'Ada 🎉..'],
  [replaceContent('Ada 🎉!', 6), 'Ada !'],
  [getFileSize(1_572_864), '1.50 MB'],
  [
    validateFile({ name: 'a.exe', size: 1 }, { allowedFileTypes: ['pdf'] }).message.slice(0, 28),
    'File type is not allowed. Al',
  ],
  [
    getPriceRange(
      [
        { a: 3, b: 9 },
        { a: 1, b: Number.NaN },
      ],
      'a',
      1,
      'b',
    ),
    [1, 9],
  ],
])('formats, checks and lists give %p', (result, expected) => {
  // Compares by content, because some rows hold arrays or objects, which `toBe` would refuse.
  expect(result).toEqual(expected);
});

test('a record contains a smaller record at any depth, but never a part of a list', () => {
  // The smaller record is the first argument. Lists have to match as a whole, so [1] is not found
  // in [1, 2].
  expect([isSubsetDeep({ a: [1] }, { a: [1], b: 2 }), isSubsetDeep({ a: [1] }, { a: [1, 2] })]).toEqual([true, false]);
});

test('a variant without all attributes or prices is not valid, and the missing ones are listed', () => {
  const price = { cost: 1, initial: 0, final: 2 };
  const weight = { value: 2, unit: 'custom' };
  // The weight has a value and the unit "custom", yet it is expected among the missing ones. The
  // variant therefore fails although its price passes.
  const given = validateVariantInput({ price, quantity: 0, size: 'md', weight }, ['size', 'weight']);
  expect(given).toMatchObject({ isValid: false, isPriceValid: true, hasAttrValues: false });
  expect(given.missingAttributes).toEqual([{ attr: 'weight', label: 'Weight' }]);
  // The same price that passes above, with an initial price of 0, is not enough for a "variable"
  // product.
  expect(validateVariantInput({ price, quantity: 0, size: 'md' }, ['size'], 'variable').isPriceValid).toBe(false);
});
