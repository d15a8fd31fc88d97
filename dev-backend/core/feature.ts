import type { Places } from '../organizations/seed';
import type { People } from '../users/seed';
import type { Collection } from './collection';
import type { Collections, Data, PathRows, PathRowsInStore } from './data';
import type { Route } from './route';

type CollectionOf<Row> = {
  [Name in keyof Collections]: Collections[Name] extends Collection<infer R> ? (R extends Row ? Name : never) : never;
}[keyof Collections];

type Owner<Row, Id = number | undefined> = (row: Row, data: Data) => Id;
type Owners<Row> = Owner<Row, number | number[] | undefined>;

/**
 * The collection of an id in a path, and the organization or store that its rows belong to. Other organizations can't
 * see them. Rows that several organizations see, such as an order, need a list of organizations.
 */
type PathId<Row> = { of: CollectionOf<Row> } & ({ user: Owner<Row> } | { organization: Owners<Row> });
/** For a row in several stores, the first one in which the caller works counts. */
type PathIdInStore<Row> = { of: CollectionOf<Row>; store: Owner<Row, number | number[]> };

export interface Seeding {
  data: Data;
  people: People;
  places: Places;
  /** In milliseconds. */
  now: number;
  /** The time that many days ago, as ISO text. */
  daysAgo: (days: number) => string;
  /** The least number of variants in the two stores of the main business. */
  variants: number;
  /** The approximate number of past sales of the main business. */
  sales: number;
  /** The number of other suppliers. */
  suppliers: number;
}

/** A feature's part of the backend. */
export interface Feature {
  /** The first id of each collection. `'any'` unless people see the ids. */
  collections?: { [Name in keyof Collections]?: number | 'any' };
  /** The ids in its paths: `customer` stands for ":customerId". */
  ids?: { [Name in keyof PathRows]?: PathId<PathRows[Name]> } & {
    [Name in keyof PathRowsInStore]?: PathIdInStore<PathRowsInStore[Name]>;
  };
  routes?: Route[];
  /** Describes contradictions in the data. Tests check after each journey that there are none. */
  findMistakes?: (data: Data) => string[];
  /** Changes that happen as time passes. Runs with the first call of each hour. */
  passTime?: (data: Data, now: string) => void;
  /** Creates its part of the demo business. */
  seed?: (seeding: Seeding) => void;
}
