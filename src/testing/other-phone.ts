import { act, waitFor } from '@testing-library/react-native';
import { queryKeys } from '@/core/cache/query-keys';
import { queryClient } from '@/shell/root-layout';
import type { Backend } from '../../dev-backend/backend';
import { multipart, signedIn } from '../../dev-backend/testing';

/** Switches the owner to their other business on another phone, and has this one read the user again. */
export async function leadElsewhere(backend: Backend, business: string) {
  const id = backend.data.organizations.find(({ name }) => name === business)?.id;
  const { call } = signedIn(backend, 'owner', id);
  await call('POST', '/users/set_current_org/', multipart({ org_id: `${id}` }));
  await act(async () => void queryClient.invalidateQueries({ queryKey: queryKeys.auth.index }));
  await waitFor(() => expect(queryClient.getQueryData(queryKeys.auth.index)).toMatchObject({ current_org: { id } }));
}
