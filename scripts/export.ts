import { spawn } from 'node:child_process';
import { createWriteStream } from 'node:fs';
import { mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';

export type Build = 'preview' | 'release';
export type Platform = 'web' | 'android';

export const projectDir = join(import.meta.dirname, '..');
export const exportDir = (build: Build, platform: Platform) => join(projectDir, 'dist', `${build}-${platform}`);

const REQUIRED = ['EXPO_PUBLIC_API_URL', 'EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY'];

export type Env = Record<string, string | undefined>;
type Command = { args: string[]; env?: Env; logFile?: string; cwd?: string };

/** Runs a command; its output goes to the log where one is named, else to the console. */
export async function run(command: string, { args, env, logFile, cwd = projectDir }: Command): Promise<void> {
  if (logFile) await mkdir(dirname(logFile), { recursive: true });
  const options = { cwd, env: { ...process.env, ...env } as NodeJS.ProcessEnv };
  const child = spawn(command, args, { ...options, stdio: logFile ? 'pipe' : 'inherit' });
  if (logFile) {
    const log = createWriteStream(logFile);
    child.stdout?.pipe(log, { end: false });
    child.stderr?.pipe(log, { end: false });
  }
  const code = await new Promise<number | null>((resolve, reject) => {
    child.on('error', reject);
    child.on('close', resolve);
  });
  if (code !== 0) throw new Error(`${command} ${args.join(' ')} ended with ${code}`);
}

/** Bundles the app. A release speaks to real services only, so it needs to be told where they are. */
export async function exportApp(
  build: Build,
  platform: Platform,
  settings: Env = process.env,
  logFile?: string,
): Promise<string> {
  const missing = REQUIRED.filter((name) => !settings[name]);
  if (build === 'release' && missing.length) throw new Error(`A release needs these settings: ${missing.join(', ')}.`);
  const outDir = exportDir(build, platform);
  // A preview finds its backend behind the page that serves it.
  const given = build === 'release' ? settings : Object.fromEntries(REQUIRED.map((name) => [name, '']));
  const env = { ...given, EXPO_PUBLIC_BUILD: build, EXPO_OFFLINE: '1', CI: '1', EXPO_NO_TELEMETRY: '1' };
  await run('npx', { args: ['expo', 'export', '--platform', platform, '--output-dir', outDir], env, logFile });
  return outDir;
}

if (process.argv[1] === import.meta.filename) {
  const [platform = 'android', build = 'release'] = process.argv.slice(2);
  exportApp(build as Build, platform as Platform).then(
    (outDir) => console.log(`Exported to ${outDir}`),
    (error: Error) => {
      console.error(error.message);
      process.exitCode = 1;
    },
  );
}
