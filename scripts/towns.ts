/*
 * Turns an unpacked package of countries, states and cities into JSON tables, one file for each
 * first letter of a country code, and writes a `files.ts` that imports each table on demand.
 * Countries are read one after another and the states within each at the same time. Old tables are
 * removed before new ones are written, so a letter that no longer has countries leaves no file
 * behind.
 */
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { main, projectDir } from './run';

const target = join(projectDir, 'src/core/tables/towns');

type Named = { name: string; iso2: string };

const read = async <Rows>(...path: string[]): Promise<Rows> => JSON.parse(await readFile(join(...path), 'utf8'));
/** Folders are called "Nigeria-NG". */
const codeOf = (folder: string) => folder.slice(-2);
/**
 * Compares code units and not by locale, so the tables come out in the same order on every
 * machine.
 */
const inOrder = (one: string, other: string) => (one < other ? -1 : one > other ? 1 : 0);

/** The states of a country with their codes and, as one text each, their towns. */
async function readCountry(folder: string): Promise<string[][]> {
  const inside = await readdir(folder);
  // A country without a list of states gives no rows and is therefore left out of the tables.
  if (!inside.includes('states.json')) return [];
  const rows = (await read<Named[]>(folder, 'states.json')).map(async ({ name, iso2 }) => {
    // A state's folder is known by its ending, such as "-LA" for the code LA. A state without a
    // folder keeps its row, with an empty text for its towns.
    const state = inside.find((entry) => entry.endsWith(`-${iso2}`));
    const towns = state ? await read<Named[]>(folder, state, 'cities.json') : [];
    // The set drops repeated names: Ikeja, Epe, Ikeja becomes "Epe|Ikeja".
    return [iso2, name, [...new Set(towns.map((town) => town.name))].sort(inOrder).join('|')];
  });
  // Sorts by the second item, the state's name, and not by its code.
  return (await Promise.all(rows)).sort(([, one = ''], [, other = '']) => inOrder(one, other));
}

/** `npx tsx scripts/towns.ts PACKAGE` creates the table again, from the unpacked package that its README names. */
main(async () => {
  const [, , source] = process.argv;
  if (!source) throw new Error('Where is the unpacked package?');
  const data = join(source, 'dist/data');
  await mkdir(target, { recursive: true });
  // Spares `files.ts`, which is overwritten at the end.
  for (const file of await readdir(target)) if (file.endsWith('.json')) await rm(join(target, file));

  const letters: Record<string, string[]> = {};
  for (const folder of (await readdir(data)).sort((one, other) => inOrder(codeOf(one), codeOf(other)))) {
    const states = folder.endsWith('.json') ? [] : await readCountry(join(data, folder));
    const code = codeOf(folder);
    const rows = states.map((state) => JSON.stringify(state)).join(',\n');
    // NE and NG both go under N, in that order, because the folders were sorted by code.
    if (rows) letters[code.charAt(0)] = [...(letters[code.charAt(0)] ?? []), `"${code}": [\n${rows}\n]`];
  }
  for (const [letter, countries] of Object.entries(letters)) {
    await writeFile(join(target, `${letter}.json`), `{\n${countries.join(',\n')}\n}\n`);
  }
  const files = Object.keys(letters).map((letter) => `  ${letter}: () => import('./${letter}.json'),`);
  const head = '// Made by scripts/towns.ts.\ntype File = { default: Record<string, string[][]> };\n\n';
  const list = `export const townFiles: Record<string, () => Promise<File>> = {\n${files.join('\n')}\n};\n`;
  await writeFile(join(target, 'files.ts'), head + list);
});
