import { exportApp } from './export-app';
import { main, run } from './run';

// `npm run journeys -- sign-in` runs the journeys whose file names hold the word.
main(async () => {
  await exportApp('preview', 'web');
  await run('playwright', ['test', ...process.argv.slice(2)]);
});
