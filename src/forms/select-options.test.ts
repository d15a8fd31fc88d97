/*
 * Checks how mixed entries become options and how a search narrows them, calling the pure
 * functions without drawing a field.
 */
import { normalizeOptions, searchOptions, searchSections } from './select-options';

test('options are read from any kind of record, and a section whose title matches shows all its options', () => {
  expect(normalizeOptions([{ name: 'Lagos', code: 'LA' }, 7]).options).toMatchObject([
    { label: 'Lagos', value: 'LA' },
    { label: '7', value: 7 },
  ]);
  const { sections } = normalizeOptions([
    { title: 'Food', value: 'food', data: ['Rice', 'Beans'] },
    { title: 'Clothes', value: 'clothes', data: ['Shirts', 'Seafood apron'] },
  ]);
  // Spaces and capitals must not matter. Clothes stays because "Seafood" contains "food".
  const found = searchSections(sections ?? [], ' FOOD ').map(({ data }) => data.map(({ label }) => label));
  expect(found).toEqual([['Rice', 'Beans'], ['Seafood apron']]);
});

test.each(['11100', '11,1', '₦11,100.5', 'cost: ₦11100'])('an amount is found as %s', (typed) => {
  // "11,1" matches the text as written, but "11100" only once "₦11,100.50" is also read as
  // "₦11100.50".
  const options = ['₦11,100.50', '₦11,200'].map((cost) => ({ label: 'BN', value: cost, description: `Cost: ${cost}` }));
  expect(searchOptions(options, typed)).toEqual([options[0]]);
});
