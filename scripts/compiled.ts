import { mkdir, readFile, stat, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { type TransformOptions, transformAsync } from '@babel/core';
import { projectDir } from './run';
import { isTest, sourceFiles } from './source-files';

/** Has the time of the last check without errors. Only files that have changed since are checked: all take a minute. */
const LAST_CHECK = join(projectDir, 'node_modules/.cache/react-compiler');

const options: TransformOptions = {
  babelrc: false,
  configFile: false,
  code: false,
  parserOpts: { plugins: ['typescript', 'jsx'] },
  plugins: [['babel-plugin-react-compiler', { panicThreshold: 'all_errors' }]],
};

/** Fails with the functions that React Compiler can't compile, unless they begin with 'use no memo'. */
export async function checkCompiled(): Promise<void> {
  const startedAt = Date.now();
  const lastCheck = Number(await readFile(LAST_CHECK, 'utf8').catch(() => 0));
  const errors: string[] = [];
  for (const { path, text } of await sourceFiles()) {
    const filename = join(projectDir, 'src', path);
    if (isTest(path) || (await stat(filename)).mtimeMs < lastCheck) continue;
    await transformAsync(text, { ...options, filename }).catch((error: Error) =>
      errors.push(`src/${path}: ${error.message}`),
    );
  }
  if (errors.length) throw new Error(errors.join('\n\n'));
  await mkdir(dirname(LAST_CHECK), { recursive: true });
  await writeFile(LAST_CHECK, String(startedAt));
}
