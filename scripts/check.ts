import { main } from './run';
import { compiled, layers, lint, runSteps, types } from './steps';

main(async () => {
  const failed = await runSteps([types, lint, layers, compiled]);
  process.exitCode = failed.length ? 1 : 0;
});
