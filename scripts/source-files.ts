import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { projectDir } from './run';

export type SourceFile = { path: string; text: string };

/** The app's own code; paths begin below `src`, with forward slashes. */
export async function sourceFiles(): Promise<SourceFile[]> {
  const found = await readdir(join(projectDir, 'src'), { recursive: true });
  const paths = found.map((path) => path.replaceAll('\\', '/')).filter((path) => /\.tsx?$/.test(path));
  return Promise.all(
    paths.sort().map(async (path) => ({ path, text: await readFile(join(projectDir, 'src', path), 'utf8') })),
  );
}

export const isTest = (path: string) => /\.test\.tsx?$/.test(path);
