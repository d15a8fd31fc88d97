import { existsSync } from 'node:fs';
import { exportApp, exportDir, run } from './export';

// `npm run journeys -- sign-in` runs the journeys whose file names hold the word.
const names = process.argv.slice(2).filter((argument) => argument !== '--as-built');
const isBuilt = process.argv.includes('--as-built') && existsSync(exportDir('preview', 'web'));

try {
  if (!isBuilt) await exportApp('preview', 'web');
  await run('npx', { args: ['playwright', 'test', ...names] });
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
