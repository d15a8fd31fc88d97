import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { checkCompiled } from './compiled';
import { checkLayers } from './layers';
import { writeRouteTypes } from './route-types';
import { projectDir, run } from './run';

export type Step = { name: string; work: (logFile: string) => Promise<unknown> };

export const tool = (name: string, program: string, ...args: string[]): Step => ({
  name,
  work: (logFile) => run(program, args, { logFile }),
});

export const types: Step = {
  name: 'types',
  work: async (logFile) => {
    await writeRouteTypes(logFile);
    await run('tsc', ['--noEmit'], { logFile });
  },
};
export const lint = tool('lint', 'biome', 'check', '--error-on-warnings', '.');
export const layers: Step = { name: 'layers', work: checkLayers };
export const compiled: Step = { name: 'React Compiler', work: checkCompiled };

/** How Jest heads what it says of a file and of a test that failed, and Playwright what it says of a journey. */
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

/** Runs steps side by side; says of each how it went, and of a failed one what it printed. Gives those that failed. */
export async function runSteps(steps: Step[]): Promise<Failure[]> {
  return (await Promise.all(steps.map(runStep))).flat();
}
