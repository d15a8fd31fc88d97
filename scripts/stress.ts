import { main, numberOption, run } from './run';

// `npm run stress -- --runs 300 --seed 1` plays that many days of a shop and of a wallet, each with a seed of its own.
main(async () => {
  const STRESS = `${numberOption('--runs') ?? 100} ${numberOption('--seed') ?? 1}`;
  await run('jest', ['stress/'], { env: { STRESS } });
});
