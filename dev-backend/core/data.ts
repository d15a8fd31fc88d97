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

/** Empty collections. Their first ids are far apart, so that no id is in two collections. */
export function createData(firstIds: Record<string, number | 'any'>): Data {
  const collections = Object.entries(firstIds).map(([name, firstId], index) => [
    name,
    createCollection(firstId === 'any' ? (index + 1) * 10_000_000 : firstId),
  ]);
  return { ...Object.fromEntries(collections), files: new Map() };
}

export function collectionsOf(data: Data): [name: string, collection: Collection<Row>][] {
  const { files: _, ...collections } = data;
  return Object.entries(collections) as unknown as [string, Collection<Row>][];
}
