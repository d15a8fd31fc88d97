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

/** A release that was not told where its services are must not come into being. */
export async function checkReleaseNeedsSettings(logFile: string): Promise<void> {
  const given = { ...standInSettings, GOOGLE_SERVICES_FILE: '', PUSH_PROJECT_ID: '' };
  for (const [platform, setting, value, words] of [
    ['web', 'EXPO_PUBLIC_API_URL', '', 'A release needs EXPO_PUBLIC_API_URL.'],
    ['android', 'EXPO_PUBLIC_API_URL', 'http://api.example.com/api', 'that begins with https://.'],
    ['android', 'PUSH_NOTIFICATIONS', '', 'Notifications need GOOGLE_SERVICES_FILE and PUSH_PROJECT_ID.'],
  ] as const) {
    const built = await exportApp('release', platform, { ...given, [setting]: value }, logFile).then(
      () => true,
      () => false,
    );
    if (built) throw new Error(`A release for ${platform} was built with "${value}" for ${setting}.`);
    const printed = await readFile(logFile, 'utf8');
    if (!printed.includes(words)) throw new Error(`It is not said what is wrong with ${setting}.`);
  }
}
