import { type Query, type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef } from 'react';
import { isUsed, purgeQueryClient } from './query-cache';

/**
 * Drops what was loaded under this key as soon as the text is another one: whatever it names, the replies depended on.
 * What a screen shows then loads anew.
 */
export function useForgetting(queryKey: QueryKey, dependsOn: string): void {
  const client = useQueryClient();
  const known = useRef(dependsOn);
  const left = useRef<Query[]>([]);
  // Told apart before the screen turns to its next queries, and dropped after it has.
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
