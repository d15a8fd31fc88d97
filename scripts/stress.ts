import { main, numberOption, run } from './run';

// `npm run stress -- --runs 20 --seed 7` plays that many days of a shop, each with a seed of its own.
main(async () => {
  const STRESS = `${numberOption('--runs') ?? 10} ${numberOption('--seed') ?? 1}`;
  await run('jest', ['stress/'], { env: { STRESS } });
});
