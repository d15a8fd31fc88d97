import { join } from 'node:path';
import { type Env, projectDir, runExpo } from './run';

export type Build = 'preview' | 'release';
export type Platform = 'web' | 'android';

export const exportDir = (build: Build, platform: Platform) => join(projectDir, 'dist', `${build}-${platform}`);

// A preview has no address of a backend: the server of its pages is also its backend.
const PREVIEW: Env = { EXPO_PUBLIC_API_URL: '', EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY: '' };

/** Settings for releases that are only built for tests. */
export const standInSettings: Env = {
  EXPO_PUBLIC_API_URL: 'https://api.example.com/api',
  EXPO_PUBLIC_CLERK_PUBLISHABLE_KEY: 'pk_test_ZXhhbXBsZS5jb20k',
  PUSH_NOTIFICATIONS: 'none',
};

/** The Android release as a script, for the tests on a played phone. */
export const phoneScriptDir = join(projectDir, 'dist', 'phone');

async function bundle(platform: Platform, outDir: string, options: { env: Env; logFile?: string }, ...flags: string[]) {
  await runExpo(['export', '--platform', platform, '--output-dir', outDir, ...flags], options);
  return outDir;
}

export const exportPhoneScript = () =>
  bundle('android', phoneScriptDir, { env: { ...standInSettings, EXPO_PUBLIC_BUILD: 'release' } }, '--no-bytecode');

/** Bundles the app. For a release, `settings` override the environment. */
export async function exportApp(build: Build, platform: Platform, settings: Env = {}, logFile?: string) {
  const given = build === 'preview' ? PREVIEW : settings;
  return bundle(platform, exportDir(build, platform), { env: { ...given, EXPO_PUBLIC_BUILD: build }, logFile });
}
