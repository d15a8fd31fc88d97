import { useState } from 'react';
import { createOnce } from '@/core/requests/create-once';
import type { OrganizationRole } from '@/records/organization';
import { orgApi } from '../api';
import { useCreateOrgRole } from '../queries';

/** Creates a role once, also where the answer got lost. `known` are those that were there before. */
export function useRoleCreation(orgId: number, known: OrganizationRole[]) {
  const creating = useCreateOrgRole(orgId);
  const [create] = useState(() =>
    createOnce<{ name: string }, OrganizationRole>({
      create: creating.mutateAsync,
      find: async ({ name }) => {
        const roles = await orgApi.roles(orgId);
        return roles.find((role) => role.name === name && !known.some(({ id }) => id === role.id));
      },
    }),
  );
  return create;
}
