import { withStored } from './place-options';

const TABLE = ['Ebute Ikorodu', 'Amuwo-Odofin'].map((name) => ({ label: name, value: name.toLowerCase() }));

test.each([
  ['nothing', undefined, ['Ebute Ikorodu', 'Amuwo-Odofin']],
  ['a town joined by "_"', 'ebute_ikorodu', ['Ebute Ikorodu=ebute_ikorodu', 'Amuwo-Odofin']],
  ['a town of two words that the table joins', 'amuwo odofin', ['Ebute Ikorodu', 'Amuwo-Odofin=amuwo odofin']],
  ['a town that the table lacks', 'ajah_phase-2', ['Ajah Phase 2=ajah_phase-2', 'Ebute Ikorodu', 'Amuwo-Odofin']],
])('the options if the record holds %s', (_, stored, expected) => {
  const offered = withStored(TABLE, stored).map(({ label, value }) => (value === stored ? `${label}=${value}` : label));
  expect(offered).toEqual(expected);
});
