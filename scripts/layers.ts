import { posix } from 'node:path';
import { isTest, sourceFiles } from './source-files';

/** The layers from the top down. A file imports nothing from a higher one. Any other folder of `src` is a feature. */
const LAYERS = ['spare', 'app', 'shell', 'a feature', 'pages', 'forms', 'design', 'core', 'records', 'device'];

const layerOf = (path: string) => {
  const name = path.split('/')[0] ?? '';
  return LAYERS.includes(name) ? name : 'a feature';
};

const IMPORT = /(?:\bfrom|\bimport|\brequire|\bmock|\brequireActual)\s*\(?\s*'([^']+)'/g;

/** The imported path below `src`, or nothing for a package. */
function target(importer: string, name: string): string | undefined {
  if (name.startsWith('@/')) return name.slice(2);
  return name.startsWith('.') ? posix.join(posix.dirname(importer), name) : undefined;
}

function problem(importer: string, imported: string, pages: Set<string>): string | undefined {
  if (importer.startsWith('testing/')) return undefined;
  if (/^(testing|\.\.\/dev-backend)\//.test(imported)) return isTest(importer) ? undefined : 'only for tests';
  if (imported.startsWith('../')) return undefined;
  const [from, to] = [layerOf(importer), layerOf(imported)];
  if (LAYERS.indexOf(to) < LAYERS.indexOf(from)) return `${from} may not import from ${to}`;
  const isOfAnother = from === 'a feature' && to === from && importer.split('/')[0] !== imported.split('/')[0];
  return isOfAnother && pages.has(imported) && !isTest(importer) ? 'a page of another feature' : undefined;
}

/** Fails with imports from higher layers and of another feature's pages. */
export async function checkLayers(): Promise<void> {
  const imports = (await sourceFiles()).flatMap(({ path, text }) =>
    [...text.matchAll(IMPORT)].flatMap(([, name = '']) => {
      const imported = target(path, name);
      return imported ? [{ path, name, imported }] : [];
    }),
  );
  const pages = new Set(imports.filter(({ path }) => path.startsWith('app/')).map(({ imported }) => imported));
  const problems = imports.flatMap(({ path, name, imported }) => {
    const found = problem(path, imported, pages);
    return found ? [`src/${path}: ${name} (${found})`] : [];
  });
  if (problems.length) throw new Error(`Imports that the layers of the app forbid:\n${problems.join('\n')}`);
}
