import type { StoredFile } from '../media/files';
import { type Collection, createCollection, type Row } from './collection';

/** What the backend keeps, by name. Each feature adds its own collections, in its `rows.ts`. */
// biome-ignore lint/suspicious/noEmptyInterface: the features fill it
export interface Collections {}

/**
 * What an id in a path stands for: ":roleId" reaches a route as `role`. Each feature adds its own, in its `rows.ts`,
 * and says in its `feature.ts` whose they are.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the features fill it
export interface PathRows {}

/** The same for what lies in a store: such a call is about that store, which reaches the route too. */
// biome-ignore lint/suspicious/noEmptyInterface: the features fill it
export interface PathRowsInStore {}

/** The collections, and the files that were uploaded, by media name. */
export type Data = Collections & { files: Map<string, StoredFile> };

/** Above all ids that were chosen by hand, and the same for a name whatever other collections there are. */
function firstIdFor(name: string): number {
  let place = 0;
  for (const letter of name) place = (place * 31 + letter.charCodeAt(0)) % 99_991;
  return 10_000_001 + place * 10_000;
}

/** Empty collections, each with its first id. Ids lie so far apart that none passes for one of another collection. */
export function createData(chosen: Record<string, number | 'any'>): Data {
  const names = Object.keys(chosen);
  const firstIds = Object.fromEntries(
    Object.entries(chosen).map(([name, id]) => [name, id === 'any' ? firstIdFor(name) : id]),
  );
  for (const name of names) {
    const twin = names.find((other) => other !== name && firstIds[other] === firstIds[name]);
    if (twin) throw new Error(`${name} and ${twin} have the same first id: ${firstIds[name]}`);
  }
  const collections = Object.entries(firstIds).map(([name, firstId]) => [name, createCollection(firstId)]);
  return { ...Object.fromEntries(collections), files: new Map() };
}

export function collectionsOf(data: Data): [name: string, collection: Collection<Row>][] {
  const { files: _, ...collections } = data;
  return Object.entries(collections) as unknown as [string, Collection<Row>][];
}
