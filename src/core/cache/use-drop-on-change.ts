import { type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { isUsed, purgeQueryClient } from './query-cache';

/**
 * Drops the queries under `key` when `dependsOn` changes, because their data depends on it: on the user's role, for
 * instance. Open pages reload.
 */
export function useDropOnChange(queryKey: QueryKey, dependsOn: string): void {
  const client = useQueryClient();
  const known = useRef(dependsOn);
  const left = useRef<Query[]>([]);
  // The queries to drop are picked before the page renders its next ones, and dropped after that.
  useLayoutEffect(() => {
    if (known.current === dependsOn) return;
    known.current = dependsOn;
    left.current = client.getQueryCache().findAll({ queryKey, predicate: isUsed });
  });
  useEffect(() => {
    const among = left.current;
    left.current = [];
    if (among.length) void purgeQueryClient(client, { keepAuth: true, among });
  });
}
