import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { checkCompiled } from './compiled';
import { checkLayers } from './layers';
import { projectDir, run, runExpo } from './run';

export type Step = { name: string; work: (logFile: string) => Promise<unknown> };

export const tool = (name: string, program: string, ...args: string[]): Step => ({
  name,
  work: (logFile) => run(program, args, { logFile }),
});

async function checkTypes(logFile: string) {
  // Writes the types of the app's routes, so that wrong links are found.
  await runExpo(['customize', 'tsconfig.json'], { logFile });
  await run('tsc', ['--noEmit'], { logFile });
}

/** What `npm run check` does. */
export const checks: Step[] = [
  { name: 'types', work: checkTypes },
  tool('lint', 'biome', 'check', '--error-on-warnings', '.'),
  { name: 'layers', work: checkLayers },
  { name: 'React Compiler', work: checkCompiled },
];

/** The lines with which Jest and Playwright begin their report on a failed test. */
const FAILED_TEST = /^(?:FAIL | {2}● (?!Console$)| {2}\d+\) ).+/gm;

export type Failure = { step: string; tests: string[] };

async function runStep({ name, work }: Step): Promise<Failure[]> {
  const started = Date.now();
  const logFile = join(projectDir, 'dist', 'logs', `${name.replaceAll(' ', '-')}.log`);
  await rm(logFile, { force: true });
  const failure = await work(logFile).then(
    () => null,
    (error: Error) => error,
  );
  console.log(`${failure ? 'FAILED' : 'ok    '} ${name} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (!failure) return [];
  const printed = await readFile(logFile, 'utf8').catch(() => '');
  console.log(`${printed.slice(-12_000)}\n${failure.message}\n`);
  const tests = [...new Set(printed.match(FAILED_TEST)?.map((line) => line.replace(/[\s─]+$/, '')))];
  return [{ step: name, tests }];
}

/** Runs steps at the same time, prints their results and the output of failed ones, and returns the failures. */
export async function runSteps(steps: Step[]): Promise<Failure[]> {
  return (await Promise.all(steps.map(runStep))).flat();
}
