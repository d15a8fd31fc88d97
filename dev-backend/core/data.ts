import type { StoredFile } from '../media/files';
import { type Collection, createCollection, type Row } from './collection';

/** The collections by name. Each feature adds its own in its `rows.ts`. */
// biome-ignore lint/suspicious/noEmptyInterface: the features add to it
export interface Collections {}

/**
 * The rows of the ids in a path: for ":roleId", a route gets `role`. Each feature adds its own in its `rows.ts`, and
 * sets in its `feature.ts` to which organization they belong.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the features add to it
export interface PathRows {}

/** Like `PathRows`, for rows that belong to a store. The route gets the store, too. */
// biome-ignore lint/suspicious/noEmptyInterface: the features add to it
export interface PathRowsInStore {}

/** The collections, and the uploaded files by name. */
export type Data = Collections & { files: Map<string, StoredFile> };

/** Above all ids that features set by hand. Depends only on the collection's name. */
function firstIdFor(name: string): number {
  let place = 0;
  for (const letter of name) place = (place * 31 + letter.charCodeAt(0)) % 99_991;
  return 10_000_001 + place * 10_000;
}

/** Empty collections. Their first ids are far apart, so that no id is in two collections. */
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
