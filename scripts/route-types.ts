import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { projectDir, runExpo } from './run';

const changedAt = (path: string) =>
  stat(join(projectDir, path)).then(
    ({ mtimeMs }) => mtimeMs,
    () => 0,
  );

/** Tells the type check which pages there are, so that it finds links to others. Only needed when pages came or went. */
export async function writeRouteTypes(logFile: string): Promise<void> {
  const entries = await readdir(join(projectDir, 'src/app'), { recursive: true, withFileTypes: true });
  const folders = entries.map(({ parentPath }) => parentPath.slice(projectDir.length));
  const pagesChangedAt = Math.max(...(await Promise.all([...new Set(folders)].map(changedAt))));
  if (pagesChangedAt < (await changedAt('.expo/types/router.d.ts'))) return;
  await runExpo(['customize', 'tsconfig.json'], { logFile });
}
