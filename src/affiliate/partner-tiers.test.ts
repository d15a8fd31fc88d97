import { affiliateTiersGuide, normalizeAffiliateTier, normalizeAffiliateTiers } from './partner-tiers';

test.each([
  [{ name: 'A', owners_target: 5, referrers_target: 10, owners_count: 2, referrers_count: 20 }, 0.7, '2 / 5 · 15 / 15'],
  [{ name: 'A', owners_target: 4, owners_count: 6 }, 0.5, '4 / 4 · 0 / 4'],
  [{ name: 'A', owners_target: 4, owners_count: 1, unlocked: true }, 0.125, 'Unlocked'],
  [{ name: 'A', owners_target: 4, progress: 1.7 }, 1, '0 / 4 · 0 / 4'],
  [{ name: 'A', owners_target: 4, owners_count: 4, progress: null }, 0, '4 / 4 · 0 / 4'],
  [{ name: 'A', owners_target: 'many', achieved: 1 }, 1, 'Unlocked'],
  [{ name: 'A' }, 0, ''],
])('the tier %j has the progress %p and the text %p', (raw, progress, subtitle) => {
  const tier = normalizeAffiliateTier(raw);
  expect(tier?.progress).toBeCloseTo(progress);
  expect(tier?.subtitle.replace(/Businesses |Network /g, '')).toBe(subtitle);
});

test('the tiers are found in each form of reply, and those without a name are left out', () => {
  const tiers = [{ title: 'Gold Partner', rank: 3 }, { name: ' ', title: 'X' }, null, { name: 'First', rank: 1 }];
  for (const source of [tiers, { tiers }, { results: tiers }, { tiers: null, achievements: tiers }]) {
    expect(normalizeAffiliateTiers(source).map(({ slug }) => slug)).toEqual(['first', 'gold-partner']);
  }
  expect(normalizeAffiliateTiers(undefined)).toEqual([]);
  expect(affiliateTiersGuide({ guide: '', description: ' Climb. ' }, 'x')).toBe('Climb.');
  expect(affiliateTiersGuide(tiers, 'x')).toBe('x');
});
