import { join } from 'node:path';
import { type Env, projectDir, run } from './run';

export type Build = 'preview' | 'release';
export type Platform = 'web' | 'android';

export const exportDir = (build: Build, platform: Platform) => join(projectDir, 'dist', `${build}-${platform}`);

// A preview finds its backend behind the page that serves it.
const PREVIEW: Env = { EXPO_PUBLIC_API_URL: '', EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY: '' };

/** Bundles the app; `settings` go before those of the environment. */
export async function exportApp(build: Build, platform: Platform, settings: Env = {}, logFile?: string) {
  const outDir = exportDir(build, platform);
  const given = build === 'preview' ? PREVIEW : settings;
  const env = { ...given, EXPO_PUBLIC_BUILD: build, EXPO_OFFLINE: '1', CI: '1', EXPO_NO_TELEMETRY: '1' };
  await run('expo', ['export', '--platform', platform, '--output-dir', outDir], { env, logFile });
  return outDir;
}
