import { matchQuery, type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { isDeepEqual } from '@/core/formats/lists';
import { hasBegunToLoad, purgeQueryClient } from './query-cache';

/**
 * After each change of `value`, calls `cleanUp` with the queries that the pages loaded while it was `oldValue`. It notes
 * these queries first, and cleans up after the pages have moved to their new ones.
 */
export function useCacheCleanup<Value>(value: Value, cleanUp: (oldQueries: Query[], oldValue: Value) => void) {
  const client = useQueryClient();
  const previous = useRef(value);
  const change = useRef<{ oldQueries: Query[]; oldValue: Value } | null>(null);

  // The pages have created their new queries by now, but not begun to load them: the others are the old ones.
  useLayoutEffect(() => {
    if (isDeepEqual(previous.current, value)) return;
    const oldQueries = client.getQueryCache().findAll({ predicate: hasBegunToLoad });
    change.current = { oldQueries, oldValue: previous.current };
    previous.current = value;
  });

  useEffect(() => {
    if (change.current) cleanUp(change.current.oldQueries, change.current.oldValue);
    change.current = null;
  });
}

/**
 * Drops the data under `queryKey` when `dependsOn` has changed, such as the user's role. Open pages load it anew.
 */
export function useReloadOnChange(queryKey: QueryKey, dependsOn: string): void {
  const client = useQueryClient();
  useCacheCleanup(dependsOn, (oldQueries) => {
    const only = oldQueries.filter((query) => matchQuery({ queryKey }, query));
    if (only.length) void purgeQueryClient(client, { keepAuth: true, only });
  });
}
