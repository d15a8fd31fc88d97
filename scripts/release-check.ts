import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { exportApp, exportDir, standInSettings } from './export-app';

/** Words that stand only in the development services. */
const MARKERS = ['dev/sign-in-service', 'development.signIn', 'ExponentPushToken[development]'];

async function markersIn(folder: string): Promise<string[]> {
  const files = (await readdir(folder, { recursive: true })).filter((file) => /\.(js|hbc)$/.test(file));
  if (!files.length) throw new Error(`${folder} holds no code.`);
  const texts = await Promise.all(files.map((file) => readFile(join(folder, file), 'latin1')));
  return MARKERS.filter((marker) => texts.some((text) => text.includes(marker)));
}

/** Proves that a release holds nothing of the development services, and that the proof would notice them. */
export async function checkRelease(): Promise<void> {
  const seen = await markersIn(exportDir('preview', 'web'));
  if (seen.length !== MARKERS.length) throw new Error('The markers no longer stand in a preview: mend the check.');
  for (const platform of ['web', 'android'] as const) {
    const found = await markersIn(exportDir('release', platform));
    if (found.length) throw new Error(`The ${platform} release holds development code: ${found.join(', ')}`);
  }
}

/** Proves that no release is built without the address of its backend. */
export async function checkReleaseNeedsSettings(logFile: string): Promise<void> {
  const isBuilt = await exportApp('release', 'web', { ...standInSettings, EXPO_PUBLIC_API_URL: '' }, logFile).then(
    () => true,
    () => false,
  );
  const isExplained = (await readFile(logFile, 'utf8')).includes('A release needs EXPO_PUBLIC_API_URL.');
  if (isBuilt || !isExplained) throw new Error('A release was built, or failed without naming the missing setting.');
}
