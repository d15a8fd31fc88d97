import { matchQuery, type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { isDeepEqual } from '@/core/formats/lists';
import { hasBegunToLoad, purgeQueryClient } from './query-cache';

/** After each change of `value`, calls `cleanUp` with the queries that the pages loaded while it was `oldValue`. */
export function useCacheCleanup<Value>(value: Value, cleanUp: (oldQueries: Query[], oldValue: Value) => void) {
  const client = useQueryClient();
  const latest = useRef(value);
  const change = useRef<{ oldQueries: Query[]; oldValue: Value } | null>(null);

  // Runs before the pages begin to load their new queries.
  useLayoutEffect(() => {
    if (isDeepEqual(latest.current, value)) return;
    const oldQueries = client.getQueryCache().findAll({ predicate: hasBegunToLoad });
    change.current = { oldQueries, oldValue: latest.current };
    latest.current = value;
  });

  // Runs after the pages have let go of their old queries.
  useEffect(() => {
    if (change.current) cleanUp(change.current.oldQueries, change.current.oldValue);
    change.current = null;
  });
}

/** Loads the data under `queryKey` anew when `dependsOn` has changed, such as the user's role. */
export function useReloadOnChange(queryKey: QueryKey, dependsOn: string): void {
  const client = useQueryClient();
  useCacheCleanup(dependsOn, (oldQueries) => {
    const only = oldQueries.filter((query) => matchQuery({ queryKey }, query));
    if (only.length) void purgeQueryClient(client, { keepAuth: true, only });
  });
}
