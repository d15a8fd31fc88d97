import { act } from '@testing-library/react-native';
import { queryKeys } from '@/core/cache/query-keys';
import { goTo } from '@/core/routes/go-to';
import { openApp } from '@/testing/open-page';
import { queryClient } from './root-layout';

test('a user who has lost the business leaves its pages, also half-filled forms', async () => {
  const app = await openApp('/org', { as: 'manager' });
  await app.see('Home');
  await act(async () => goTo('/org/manager/store/form'));
  await app.type('Store name', 'Lekki');

  const { members, users } = app.backend.data;
  const manager = users.find(({ email }) => email === 'manager@acme.example')?.id ?? 0;
  members.removeWhere(({ user }) => user === manager);
  users.update(manager, { onboarding_intent: 'affiliate' });
  await act(() => queryClient.invalidateQueries({ queryKey: queryKeys.auth.index }));
  await app.see('My Affiliate');
});
