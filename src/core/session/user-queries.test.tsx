import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryKeys } from '@/core/cache/query-keys';
import { useUserRefresh, useUserUpdate } from './user-queries';

test("a late stored value doesn't undo a newer change", async () => {
  const queryClient = new QueryClient({ defaultOptions: { mutations: { gcTime: Number.POSITIVE_INFINITY } } });
  queryClient.setQueryDefaults(queryKeys.auth.index, { gcTime: Number.POSITIVE_INFINITY });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );
  let answerRead = () => {};
  globalThis.fetch = jest.fn(async (_, init) => {
    const isRead = init?.method === 'GET';
    if (isRead) await new Promise<void>((resolve) => (answerRead = resolve));
    return new Response(JSON.stringify({ id: 1, first_name: isRead ? 'Old' : 'New' }));
  });

  const { result } = await renderHook(() => ({ refresh: useUserRefresh(), update: useUserUpdate() }), { wrapper });
  const refreshed = result.current.refresh.mutateAsync();
  await result.current.update.mutateAsync({ id: 1, data: { first_name: 'New' } });
  answerRead();
  await refreshed;
  expect(queryClient.getQueryData(queryKeys.auth.index)).toMatchObject({ first_name: 'New' });
});
