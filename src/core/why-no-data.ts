import { use } from 'react';
import { getQueryErrorStatus } from '@/core/cache/query-cache';
import { OpenedContext, useQueryGate } from '@/core/session/query-gate';

type QueryWithoutData = { error: unknown; isFetching: boolean };

/** Why a query has no data. Only `missing` may show as "nothing here". */
export type WhyNoData = 'loading' | 'offline' | 'forbidden' | 'missing' | 'failed';

export function useWhyNoData({ error, isFetching }: QueryWithoutData): WhyNoData {
  const { shutBy } = useQueryGate();
  const isOpened = use(OpenedContext);
  if (isFetching) return 'loading';
  if (shutBy === 'connection' || shutBy === 'server') return 'offline';
  if (shutBy || !isOpened) return 'loading';
  const status = getQueryErrorStatus(error);
  if (status === 403) return 'forbidden';
  return !error || status === 404 ? 'missing' : 'failed';
}
