import { exportApp, standInSettings } from './export-app';
import { checkNativeProject } from './native-project';
import { checkRelease, checkReleaseNeedsSettings } from './release-check';
import { main } from './run';
import { compiled, type Failure, layers, lint, runSteps, type Step, tool, types } from './steps';

const unitTests = tool('unit and screen tests', 'jest', '--maxWorkers=6');
const journeys = tool('browser journeys', 'playwright', 'test');

// Steps of one group run side by side; each group needs what the one before it made.
const builds: Step[][] = [
  [
    types,
    lint,
    layers,
    compiled,
    { name: 'preview for the web', work: (log) => exportApp('preview', 'web', {}, log) },
    { name: 'native Android project', work: checkNativeProject },
    { name: 'no release without settings', work: checkReleaseNeedsSettings },
  ],
  [
    { name: 'release for the web', work: (log) => exportApp('release', 'web', standInSettings, log) },
    { name: 'release for Android', work: (log) => exportApp('release', 'android', standInSettings, log) },
  ],
  [
    { name: 'release without development code', work: checkRelease },
    tool('Android release on a played phone', 'tsx', 'scripts/phone.ts'),
  ],
];

async function runInTurn(groups: Step[][]): Promise<Failure[]> {
  const failed: Failure[] = [];
  for (const group of groups) failed.push(...(await runSteps(group)));
  return failed;
}

main(async () => {
  // The unit tests leave room for the builds. The journeys have the machine to themselves, like a user.
  const beside = await Promise.all([runSteps([unitTests]), runInTurn(builds)]);
  const failed = [...beside.flat(), ...(await runSteps([journeys]))];
  const tests = failed.flatMap(({ tests }) => tests).map((test) => `${test}\n`);
  const steps = failed.map(({ step }) => step);
  console.log(steps.length ? `\n${tests.join('')}Failed: ${steps.join(', ')}.` : '\nEverything passed.');
  process.exitCode = failed.length ? 1 : 0;
});
