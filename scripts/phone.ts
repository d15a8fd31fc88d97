import { exportPhoneScript } from './export-app';
import { main, run } from './run';

// Runs the Android release on a played phone; `-g receipt` takes only the tests whose names hold the word.
main(async () => {
  await exportPhoneScript();
  await run('playwright', ['test', '--config', 'phone', ...process.argv.slice(2)]);
});
