export interface Row {
  id: number;
}

export interface Collection<R extends Row> {
  all(): R[];
  get(id: number | null | undefined): R | undefined;
  find(matches: (row: R) => boolean): R | undefined;
  filter(matches: (row: R) => boolean): R[];
  insert(values: Omit<R, 'id'>): R;
  /** Lays the changes over the row; the row object stays the same one. */
  update(id: number, changes: Partial<Omit<R, 'id'>>): R;
  remove(id: number): void;
  removeWhere(matches: (row: R) => boolean): void;
  clear(): void;
}

/** Each collection counts from a first id of its own, so that an id of one never passes for an id of another. */
export function createCollection<R extends Row>(firstId: number): Collection<R> {
  const rows = new Map<number, R>();
  let nextId = firstId;

  return {
    all: () => [...rows.values()],
    get: (id) => (id == null ? undefined : rows.get(id)),
    find: (matches) => {
      for (const row of rows.values()) if (matches(row)) return row;
      return undefined;
    },
    filter: (matches) => [...rows.values()].filter(matches),
    insert(values) {
      const row = { id: nextId, ...values } as R;
      nextId += 1;
      rows.set(row.id, row);
      return row;
    },
    update(id, changes) {
      const row = rows.get(id);
      if (!row) throw new Error(`No row ${id}`);
      return Object.assign(row, changes, { id });
    },
    remove: (id) => void rows.delete(id),
    removeWhere(matches) {
      for (const row of rows.values()) if (matches(row)) rows.delete(row.id);
    },
    clear() {
      rows.clear();
      nextId = firstId;
    },
  };
}
