import type { Places } from '../organizations/seed';
import type { People } from '../users/seed';
import type { Collection } from './collection';
import type { Collections, Data, PathRows } from './data';
import type { Route } from './route';

type CollectionOf<Row> = {
  [Name in keyof Collections]: Collections[Name] extends Collection<infer R> ? (R extends Row ? Name : never) : never;
}[keyof Collections];

type Owner<Row> = (row: Row, data: Data) => number | null | undefined;

/** Where the rows that an id in a path stands for are kept, and whose they are: nobody else gets to see them. */
export type PathId<Row> = { of: CollectionOf<Row> } & (
  | { store: Owner<Row> }
  | { organization: Owner<Row> }
  | { user: Owner<Row> }
);

export interface Seeding {
  data: Data;
  people: People;
  places: Places;
  /** In milliseconds. */
  now: number;
}

/** Everything that one feature adds to the backend. */
export interface Feature {
  /** The first id of each of its collections. */
  collections?: { [Name in keyof Collections]?: number };
  /** The ids that its paths may hold: `customer` stands for ":customerId". */
  ids?: { [Name in keyof PathRows]?: PathId<PathRows[Name]> };
  routes?: Route[];
  /** Its part of the demo business. */
  seed?: (seeding: Seeding) => void;
}
