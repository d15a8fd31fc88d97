import { matchQuery, type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { isSame } from '@/core/formats/lists';
import { isUsed, purgeQueryClient } from './query-cache';

/**
 * Calls `drop` when `value` has changed, with the queries that were loaded before. They are picked before the pages load
 * those of the new value, and dropped once no page uses them any more.
 */
export function useQueriesBefore<Value>(value: Value, drop: (queries: Query[], before: Value) => void) {
  const client = useQueryClient();
  const current = useRef(value);
  const change = useRef<{ queries: Query[]; before: Value } | null>(null);
  useLayoutEffect(() => {
    if (isSame(current.current, value)) return;
    change.current = { queries: client.getQueryCache().findAll({ predicate: isUsed }), before: current.current };
    current.current = value;
  });
  useEffect(() => {
    if (change.current) drop(change.current.queries, change.current.before);
    change.current = null;
  });
}

/** Loads the data under `queryKey` anew when what it depends on has changed, such as the user's role. */
export function useDropOnChange(queryKey: QueryKey, dependsOn: string): void {
  const client = useQueryClient();
  useQueriesBefore(dependsOn, (queries) => {
    const among = queries.filter((query) => matchQuery({ queryKey }, query));
    if (among.length) void purgeQueryClient(client, { keepAuth: true, among });
  });
}
