import { exportApp } from './export';
import { checkNativeProject } from './native-project';
import { checkRelease } from './release-check';
import { command, runSteps, type Step } from './steps';

// Stand-ins for the settings of a release that nobody runs.
const releaseSettings = {
  EXPO_PUBLIC_API_URL: 'https://api.example.com/api',
  EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY: 'pk_test_ZXhhbXBsZS5jb20k',
};

const independent: Step[] = [
  command('types', 'npx', 'tsc', '--noEmit'),
  command('lint', 'npx', 'biome', 'check', '--error-on-warnings', '.'),
  command('unit and screen tests', 'npx', 'jest', '--maxWorkers=4'),
  { name: 'preview for the web', work: (log) => exportApp('preview', 'web', {}, log) },
  { name: 'native android project', work: checkNativeProject },
];
const releases: Step[] = [
  { name: 'release for the web', work: (log) => exportApp('release', 'web', releaseSettings, log) },
  { name: 'release for android', work: (log) => exportApp('release', 'android', releaseSettings, log) },
  command('browser journeys', 'npx', 'playwright', 'test'),
];
const proofs: Step[] = [{ name: 'release without development code', work: checkRelease }];

const failed: string[] = [];
for (const group of [independent, releases, proofs]) failed.push(...(await runSteps(group)));

const total = independent.length + releases.length + proofs.length;
console.log(`\n${total - failed.length} passed, ${failed.length} failed`);
console.log(failed.length ? `Failed: ${failed.join(', ')}.` : 'Everything passed.');
process.exitCode = failed.length ? 1 : 0;
