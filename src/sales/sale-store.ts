/** The id of the store of a sale, which names it by its id or as a record; 0 when it names none. */
export function getSaleStoreId(store: number | { id?: unknown } | null | undefined): number {
  const id = typeof store === 'object' ? store?.id : store;
  return typeof id === 'number' ? id : 0;
}
