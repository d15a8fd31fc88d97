import { command, runSteps } from './steps';

const failed = await runSteps([
  command('types', 'npx', 'tsc', '--noEmit'),
  command('lint', 'npx', 'biome', 'check', '--error-on-warnings', '.'),
]);
process.exitCode = failed.length ? 1 : 0;
