import { createOnce } from '@/core/requests/create-once';
import type { OrganizationRole } from '@/records/organization';
import { orgApi } from '../api';
import { useCreateOrgRole } from '../queries';

/** Creates a role once, also where the answer got lost. `known` are those that were there before. */
export function useRoleCreation(orgId: number, known: OrganizationRole[]) {
  const creating = useCreateOrgRole(orgId);
  return (role: { name: string }) =>
    createOnce<OrganizationRole>({
      what: ['role', orgId, role],
      create: () => creating.mutateAsync(role),
      find: async () => (await orgApi.roles(orgId)).filter(({ name }) => name === role.name),
      known,
    });
}
