import { spawn } from 'node:child_process';
import { mkdir, open } from 'node:fs/promises';
import { dirname, join } from 'node:path';

export const projectDir = join(__dirname, '..');
export const binary = (name: string) => join(projectDir, 'node_modules', '.bin', name);

export type Env = Record<string, string | undefined>;
type Options = { env?: Env; cwd?: string; logFile?: string };

/** Runs a tool of the project. Its output goes to the log file, if there is one, else to the console. */
export async function run(tool: string, args: string[], { env, cwd = projectDir, logFile }: Options = {}) {
  if (logFile) await mkdir(dirname(logFile), { recursive: true });
  const log = logFile ? await open(logFile, 'a') : undefined;
  const child = spawn(binary(tool), args, {
    cwd,
    env: { ...process.env, ...env } as NodeJS.ProcessEnv,
    stdio: log ? ['ignore', log.fd, log.fd] : 'inherit',
  });
  const code = await new Promise<number | null>((resolve, reject) => {
    child.on('error', reject);
    child.on('close', resolve);
  });
  await log?.close();
  if (code !== 0) throw new Error(`${tool} ${args.join(' ')} ended with ${code}.`);
}

/** Runs Expo's tool without questions and telemetry. */
export const runExpo = (args: string[], { env, ...options }: Options = {}) =>
  run('expo', args, { ...options, env: { ...env, EXPO_OFFLINE: '1', CI: '1', EXPO_NO_TELEMETRY: '1' } });

/** Runs a command of the project. An error ends it with one line. */
export function main(work: () => Promise<unknown>): void {
  work().catch((error: Error) => {
    console.error(error.message);
    process.exit(1);
  });
}

/** The number behind an option such as `--port`, if it is given. */
export function numberOption(name: string): number | undefined {
  const index = process.argv.indexOf(name);
  if (index < 0) return undefined;
  const value = Number(process.argv[index + 1]);
  if (!Number.isInteger(value) || value < 0) throw new Error(`${name} needs a number.`);
  return value;
}

/** Stops a server when npm is killed, which doesn't end the processes that npm has started. */
export function stopWithParent(stop: () => void): void {
  const parent = process.ppid;
  setInterval(() => {
    if (process.ppid !== parent) stop();
  }, 500).unref();
}
