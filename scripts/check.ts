import { main } from './run';
import { lint, runSteps, types } from './steps';

main(async () => {
  const failed = await runSteps([types, lint]);
  process.exitCode = failed.length ? 1 : 0;
});
