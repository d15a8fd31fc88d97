export interface Row {
  id: number;
}

export interface Collection<R extends Row> {
  all(): R[];
  get(id: number | null | undefined): R | undefined;
  find(matches: (row: R) => boolean): R | undefined;
  filter(matches: (row: R) => boolean): R[];
  /** The rows with this value, oldest first. Uses an index, which is built anew after `update` changes the field. */
  where<Name extends keyof R>(name: Name, value: R[Name]): readonly R[];
  insert(values: Omit<R, 'id'>): R;
  /** Changes fields of the row in place. */
  update(id: number, changes: Partial<Omit<R, 'id'>>): R;
  remove(id: number): void;
  removeWhere(matches: (row: R) => boolean): void;
  clear(): void;
}

/** Each collection has its own range of ids, so that the app can't confuse two kinds of ids unnoticed. */
export function createCollection<R extends Row>(firstId: number): Collection<R> {
  const rows = new Map<number, R>();
  /** For each field that was asked for: the rows by their value. */
  const indexes = new Map<keyof R, Map<unknown, R[]>>();
  let nextId = firstId;

  function addToIndex(index: Map<unknown, R[]>, value: unknown, row: R): void {
    const equals = index.get(value);
    if (equals) equals.push(row);
    else index.set(value, [row]);
  }

  return {
    all: () => [...rows.values()],
    get: (id) => (id == null ? undefined : rows.get(id)),
    find: (matches) => {
      for (const row of rows.values()) if (matches(row)) return row;
      return undefined;
    },
    filter: (matches) => [...rows.values()].filter(matches),
    where(name, value) {
      let index = indexes.get(name);
      if (!index) {
        index = new Map();
        for (const row of rows.values()) addToIndex(index, row[name], row);
        indexes.set(name, index);
      }
      return index.get(value) ?? [];
    },
    insert(values) {
      const row = { id: nextId, ...values } as R;
      nextId += 1;
      rows.set(row.id, row);
      for (const [name, index] of indexes) addToIndex(index, row[name], row);
      return row;
    },
    update(id, changes) {
      const row = rows.get(id);
      if (!row) throw new Error(`No row ${id}`);
      for (const name of Object.keys(changes)) indexes.delete(name as keyof R);
      return Object.assign(row, changes, { id });
    },
    remove(id) {
      rows.delete(id);
      indexes.clear();
    },
    removeWhere(matches) {
      for (const row of rows.values()) if (matches(row)) rows.delete(row.id);
      indexes.clear();
    },
    clear() {
      rows.clear();
      indexes.clear();
      nextId = firstId;
    },
  };
}
