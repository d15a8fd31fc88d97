/*
 * Runs the project's checks and exits with 1 if any failed.
 */
import { main } from './run';
import { checks, runSteps } from './steps';

main(async () => {
  const failed = await runSteps(checks);
  process.exitCode = failed.length ? 1 : 0;
});
