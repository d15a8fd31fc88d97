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
 * Where the rows that an id in a path stands for are kept, and whose they are: nobody else gets to see them. What
 * several organizations see, such as an order of one to another, is a list of theirs.
 */
type PathId<Row> = { of: CollectionOf<Row> } & ({ user: Owner<Row> } | { organization: Owners<Row> });
/** What lies in several stores is seen from the first one where the caller works. */
type PathIdInStore<Row> = { of: CollectionOf<Row>; store: Owner<Row, number | number[]> };

export interface Seeding {
  data: Data;
  people: People;
  places: Places;
  /** In milliseconds. */
  now: number;
  /** The moment so many days before, as ISO text. */
  daysAgo: (days: number) => string;
  /** How many variants the two stores of the main business have at least. */
  variants: number;
  /** About how many sales the main business has behind it. */
  sales: number;
  /** How many others there are to buy from. */
  suppliers: number;
}

/** Everything that one feature adds to the backend. */
export interface Feature {
  /** The first id of each of its collections: `'any'` unless somebody reads it. */
  collections?: { [Name in keyof Collections]?: number | 'any' };
  /** The ids that its paths may hold: `customer` stands for ":customerId". */
  ids?: { [Name in keyof PathRows]?: PathId<PathRows[Name]> } & {
    [Name in keyof PathRowsInStore]?: PathIdInStore<PathRowsInStore[Name]>;
  };
  routes?: Route[];
  /** What is wrong with its data, in words: a test asks after every journey, and nothing may be wrong, ever. */
  findMistakes?: (data: Data) => string[];
  /** What happens by itself as time goes by; asked at the first call of each hour. */
  passTime?: (data: Data, now: string) => void;
  /** Its part of the demo business. */
  seed?: (seeding: Seeding) => void;
}
