import { createHash } from 'node:crypto';
import { mkdir, readFile, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { transformSync } from '@babel/core';
import { projectDir } from './run';
import { isTest, type SourceFile, sourceFiles } from './source-files';

type Position = { start: { line: number; index: number }; end: { index: number } };
type CompilerEvent = {
  kind: string;
  fnLoc?: Position;
  detail?: { options?: { reason: string; loc?: Position; details?: { loc?: Position }[] } };
};

/** Compiling everything takes a while, so what was found is kept for files that stay as they are. */
const CACHE = join(projectDir, 'node_modules', '.cache', 'react-compiler.json');
type Found = Record<string, string[]>;

const keyOf = ({ path, text }: SourceFile) => createHash('sha1').update(`${path}\n${text}`).digest('hex');

/** The functions that the React Compiler leaves as they are, each with its place and reason. */
function skippedIn({ path, text }: SourceFile): string[] {
  const skipped = new Map<number, string>();
  const logEvent = (_: unknown, { kind, fnLoc, detail }: CompilerEvent) => {
    if (kind === 'CompileSuccess' || !fnLoc) return;
    if (text.slice(fnLoc.start.index, fnLoc.end.index).includes("'use no memo'")) return;
    const { reason, loc, details } = detail?.options ?? {};
    const { line } = fnLoc.start;
    if (skipped.has(line)) return;
    const place = (loc ?? details?.[0]?.loc)?.start.line ?? line;
    skipped.set(line, `src/${path}:${line}: ${reason ?? kind} (line ${place})`);
  };
  transformSync(text, {
    filename: path,
    babelrc: false,
    configFile: false,
    code: false,
    parserOpts: { plugins: ['typescript', 'jsx'] },
    plugins: [['babel-plugin-react-compiler', { target: '19', logger: { logEvent } }]],
  });
  return [...skipped.values()];
}

/** Fails with every component or hook that is skipped without saying "use no memo", and why, itself. */
export async function checkCompiled(): Promise<void> {
  const known: Found = await readFile(CACHE, 'utf8').then(JSON.parse, () => ({}));
  const files = (await sourceFiles()).filter(({ path, text }) => !isTest(path) && /\buse[A-Z]|<[A-Z]/.test(text));
  const found: Found = Object.fromEntries(files.map((file) => [keyOf(file), known[keyOf(file)] ?? skippedIn(file)]));
  await mkdir(dirname(CACHE), { recursive: true });
  await writeFile(CACHE, JSON.stringify(found));

  const skipped = Object.values(found).flat();
  if (!skipped.length) return;
  throw new Error(
    `The React Compiler skips ${skipped.length} functions. Write them otherwise or, where that cannot be, begin them ` +
      `with 'use no memo' and the reason:\n${skipped.join('\n')}`,
  );
}
