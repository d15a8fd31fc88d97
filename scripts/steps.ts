import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { projectDir, run } from './export';

export type Step = { name: string; work: (logFile: string) => Promise<unknown> };

export const command = (name: string, ...[program, ...args]: [string, ...string[]]): Step => ({
  name,
  work: (logFile) => run(program, { args, logFile }),
});

/** Runs steps side by side; says of each how it went, and of a failed one what it printed. Gives the failed names. */
export async function runSteps(steps: Step[]): Promise<string[]> {
  const outcomes = steps.map(async ({ name, work }) => {
    const started = Date.now();
    const logFile = join(projectDir, 'dist', 'logs', `${name.replaceAll(' ', '-')}.log`);
    const failure = await work(logFile).then(
      () => null,
      (error: Error) => error,
    );
    const seconds = ((Date.now() - started) / 1000).toFixed(1);
    console.log(`${failure ? 'FAILED' : 'ok    '} ${name} (${seconds} s)`);
    if (!failure) return [];
    const printed = await readFile(logFile, 'utf8').catch(() => '');
    console.log(`${printed.slice(-12_000)}\n${failure.message}\n`);
    return [name];
  });
  return (await Promise.all(outcomes)).flat();
}
